import { difference, partition, pick } from 'es-toolkit';
import type { FormResponsesByStep } from '@/features/documentation/types';
import type { UpdateFlyingMissionCommand } from '@/features/missionSync/types';
import { type DisplayableMission, MissionStatus } from '@/features/missions/types';
import { isOpenApproval } from '@/features/planMission/rules/presubmit';
import { ApprovalStatus, type DraftMissionCreateCommand } from '@/features/planMission/types';
import { buildApproval, buildDeviceEntry, buildMission, minute } from '../builders';
import { noContent, refusal, type ServerCall } from '../fakeServer';
import { DEVICE_ROLE, FLYING, LIST, MISSION } from '../missionRoutes';

const PLANNING = '/mobileapi/user/missionPlanning';
export const CREATE = `POST ${PLANNING}`;
export const CREATE_OFFLINE = `POST ${PLANNING}/offline`;
export const UPDATE = `PUT ${PLANNING}/*`;
export const LOCATION = `PUT ${PLANNING}/*/location`;
export const ANSWERS = `PUT ${PLANNING}/*/documentation`;
export const READY = `PUT ${PLANNING}/*/ready`;
export const DELETE = `DELETE ${PLANNING}/*`;
const REQUEST_APPROVAL = `POST ${PLANNING}/missionApprovals`;
export const SUBMIT = `PUT ${PLANNING}/missionApprovals/*/submit`;
const CANCEL_APPROVAL = `PUT ${PLANNING}/*/cancel`;
export const DOCUMENTATION = `${MISSION}/documentation`;

const FIELDS = [
  'name',
  'crewNotes',
  'emergencyContacts',
  'craftIds',
  'missionDate',
  'missionEstimatedTime',
  'maximumHeight',
  'missionWorkflowVersionId',
  'timeZone',
] as const;
/** The authorities' workflows. Each authority is asked for its approval. */
export const AUTHORITY_WORKFLOWS = [82, 83];

/** Plays the platform for planning. It does not recognise a repeated request: each one makes another mission. */
export const createPlanningServer = () => {
  const missions: DisplayableMission[] = [];
  /** The last value of the planning form, by mission. */
  const answers = new Map<unknown, string>();
  let ticks = 0;

  const edit = (mission: DisplayableMission, change: Partial<DisplayableMission> = {}) =>
    structuredClone(Object.assign(mission, change, { modificationTime: minute(++ticks) }));
  const withMission = (answer: (mission: DisplayableMission, body: never) => unknown) => (call: ServerCall) => {
    const mission = missions.find(({ id }) => String(id) === call.parts[0]);
    if (!mission) return refusal(404);
    const isClosed = mission.status === MissionStatus.DELETED && !call.name.startsWith('GET');
    return isClosed ? refusal(409) : answer(mission, call.body as never);
  };
  const locate = ({ location }: DisplayableMission, sent: DraftMissionCreateCommand['location']) => ({
    location: location && { ...location, features: sent?.features ?? location.features },
  });
  /**
   * Stores answers of the planning form. Those for a withdrawn approval come first, so that they do not replace others
   * that were sent with them.
   */
  const storeAnswers = ({ id, approvals }: DisplayableMission, responses: FormResponsesByStep) => {
    const withdrawnFirst = partition(
      Object.values(responses).flat(),
      ({ requiringEntityType, requiringEntityId }) =>
        requiringEntityType === 'MissionApproval' &&
        approvals.some((approval) => approval.id === requiringEntityId && !isOpenApproval(approval)),
    ).flat();
    for (const { values } of withdrawnFirst) answers.set(id, String(values[1]));
  };
  const create = (status: MissionStatus, { body }: ServerCall) => {
    const { mission: sent, location } = body as DraftMissionCreateCommand;
    const mission = buildMission({ ...(pick(sent, FIELDS) as object), id: 1001 + missions.length, status });
    missions.push(mission);
    return edit(mission, locate(mission, location));
  };

  const approvalOf = (id?: string) =>
    missions.flatMap(({ approvals }) => approvals).find((one) => String(one.id) === id);

  const routes = {
    [LIST]: ({ query }: ServerCall) =>
      structuredClone(missions).filter(({ id, status }) =>
        query.has('missionId') ? query.getAll('missionId').includes(String(id)) : status !== MissionStatus.DELETED,
      ),
    [MISSION]: withMission((mission) => structuredClone(mission)),
    [DOCUMENTATION]: withMission(({ id }) => ({ missionId: id, missionRequiredDocumentation: {} })),
    [DEVICE_ROLE]: withMission((mission) => edit(mission, { devices: [buildDeviceEntry()] }).devices),
    [FLYING]: withMission((mission, { status, formResponses }: UpdateFlyingMissionCommand) => {
      storeAnswers(mission, formResponses as FormResponsesByStep);
      return edit(mission, status === MissionStatus.DRAFT ? {} : { status });
    }),
    [CREATE]: (call: ServerCall) =>
      create(call.query.get('startMission') === 'true' ? MissionStatus.READY_TO_FLY : MissionStatus.DRAFT, call),
    [CREATE_OFFLINE]: (call: ServerCall) => create(MissionStatus.READY_TO_FLY, call),
    [UPDATE]: withMission((mission, sent: DisplayableMission) => edit(mission, pick(sent, FIELDS))),
    [LOCATION]: withMission((mission, sent) => edit(mission, locate(mission, sent))),
    [ANSWERS]: withMission((mission, { formResponses }: { formResponses: FormResponsesByStep }) => {
      storeAnswers(mission, formResponses);
      return {};
    }),
    [READY]: withMission((mission) =>
      edit(mission, mission.status === MissionStatus.DRAFT ? { status: MissionStatus.READY_TO_FLY } : {}),
    ),
    [DELETE]: withMission((mission) => {
      if (mission.status !== MissionStatus.DRAFT) return refusal(409);
      edit(mission, { status: MissionStatus.DELETED });
      return noContent;
    }),
    [REQUEST_APPROVAL]: ({ body }: ServerCall) => {
      const mission = missions.find(({ id }) => id === (body as { missionId: number }).missionId);
      if (!mission) return refusal(404);
      const asked = mission.approvals.filter(isOpenApproval).map((one) => one.authorityWorkflowVersionId);
      const approvals = difference(AUTHORITY_WORKFLOWS, asked).map((authorityWorkflowVersionId) =>
        buildApproval({ id: ++ticks, authorityWorkflowVersionId, status: ApprovalStatus.DRAFT }),
      );
      if (approvals.length > 0) edit(mission, { approvals: [...mission.approvals, ...approvals] });
      return {};
    },
    [CANCEL_APPROVAL]: ({ parts }: ServerCall) => {
      Object.assign(approvalOf(parts[0]) ?? {}, { status: ApprovalStatus.CANCELLED });
      return {};
    },
    [SUBMIT]: ({ parts }: ServerCall) => {
      const approval = approvalOf(parts[0]);
      if (approval?.status !== ApprovalStatus.DRAFT) return refusal(409);
      approval.status = ApprovalStatus.PENDING;
      return {};
    },
  };
  return { missions, answers, edit, routes };
};
