import { type Check, flag, listOf, number, officeFields, oneOf, record, text } from '../body';
import { Refusal } from '../context';
import { flightArea } from '../demo/organisations';
import { olga, personOf } from '../demo/people';
import type { Place } from '../geometry';
import type { AirspaceAuthorisation, Mission } from '../types';
import { type MissionRecord, newId, type OrganisationRecord, type WorkedOut, type World } from '../world';
import { allGranted, latestApproval } from './approvals';
import { authorisationFor } from './authorisations';
import { takeRole } from './devices';
import { addMessage } from './messages';
import { applyFields, placeMission } from './missionRecord';
import { moveOn } from './status';
import { now, raise } from './time';

export const place: Check<Place> = (value, name) => {
  const [longitude, latitude] = listOf(number)(value, name);
  return [number(longitude, name), number(latitude, name)];
};

export const officeEdit = record({
  set: officeFields,
  pilotInCommandId: number,
  missionWorkflowVersionId: number,
  craftIds: listOf(number),
  at: place,
  noAccessFor: listOf(number),
  device: record({ deviceIdentifier: text, deviceName: text }, 'deviceIdentifier', 'deviceName'),
  approval: record(
    {
      id: number,
      status: oneOf(
        'DRAFT',
        'PENDING',
        'BEING_REVIEWED',
        'APPROVED',
        'ACCEPTED',
        'REJECTED',
        'REVISION_REQUIRED',
        'REVOKED',
        'CANCELLED',
      ),
      conditions: listOf(text),
      maximumHeight: number,
      messageFromApprover: text,
    },
    'status',
  ),
  message: record({ personId: number, body: text }, 'personId', 'body'),
  authorisation: officeFields,
  keepModificationTime: flag,
});
type OfficeEdit = ReturnType<typeof officeEdit>;

const WORKED_OUT: { [field in WorkedOut]: true } = {
  organisationName: true,
  crafts: true,
  craftNicknames: true,
  equipment: true,
  rpaTypes: true,
  rpaTypeMaintenance: true,
  latestApproval: true,
  missionNoticeList: true,
  availableActions: true,
};

/** Sets any field of the mission that the app gets. */
const setFields = (mission: MissionRecord, fields: Partial<Mission>): void => {
  for (const [field, value] of Object.entries(fields)) {
    if (field === 'kept') continue;
    Object.assign(field in WORKED_OUT ? mission.kept.set : mission, { [field]: value });
  }
  if (mission.status !== 'DRAFT' && mission.readyTime === null && fields.readyTime === undefined)
    mission.readyTime = now();
};

const decide = (mission: MissionRecord, { id, ...decision }: NonNullable<OfficeEdit['approval']>): void => {
  const approval = id ? mission.approvals.find((one) => one.id === id) : latestApproval(mission);
  if (!approval) throw new Refusal(404, 'This mission has no such approval.');
  const { status, conditions, maximumHeight, messageFromApprover } = decision;
  Object.assign(approval, {
    status,
    conditions: conditions ?? approval.conditions,
    maximumHeight: maximumHeight === undefined ? approval.maximumHeight : maximumHeight,
    messageFromApprover: messageFromApprover === undefined ? approval.messageFromApprover : messageFromApprover,
  });
  if (status === 'DRAFT' || status === 'PENDING') return;
  approval.approvedBy = olga;
  if (status !== 'BEING_REVIEWED') approval.resolutionTime = now();
  if (status === 'APPROVED' && mission.status === 'DRAFT' && allGranted(mission)) moveOn(mission, 'READY_TO_FLY');
};

const authorise = (world: World, mission: MissionRecord, given: Partial<AirspaceAuthorisation>): void => {
  const list = mission.airspaceAuthorisationList;
  const known = list.find(({ id }) => id === given.id);
  if (known) Object.assign(known, { updateTime: now() }, given);
  else list.push(authorisationFor(mission, { ...given, id: given.id ?? newId(world) }));
};

/** Makes the office's changes to a mission while the crew is out. */
export const editMission = (
  world: World,
  mission: MissionRecord,
  organisation: OrganisationRecord,
  edit: OfficeEdit,
): void => {
  const { set, pilotInCommandId, missionWorkflowVersionId, craftIds, at, approval, authorisation: given } = edit;
  if (missionWorkflowVersionId !== undefined || craftIds !== undefined)
    applyFields(mission, { missionWorkflowVersionId, craftIds }, organisation);
  if (pilotInCommandId) {
    const person = personOf(pilotInCommandId);
    const role = organisation.missionRoles.find(({ coreRole }) => coreRole === 'PILOT_IN_COMMAND');
    if (!person || !role) throw new Refusal(404, 'There is no such pilot.');
    const others = mission.missionCrewDetails.filter((member) => member.role.coreRole !== 'PILOT_IN_COMMAND');
    mission.missionCrewDetails = [{ role, person }, ...others];
  }
  if (at) {
    placeMission(mission, { features: [flightArea(at)] });
    raise(mission.location);
  }
  if (edit.noAccessFor) mission.kept.noAccessFor = edit.noAccessFor;
  if (edit.device !== undefined) takeRole(mission, edit.device);
  if (approval) decide(mission, approval);
  if (edit.message) {
    const sender = personOf(edit.message.personId);
    if (!sender) throw new Refusal(404, 'There is no such person.');
    addMessage(mission, sender, edit.message.body);
  }
  if (given) authorise(world, mission, given);
  if (set) setFields(mission, set);
  const raising = set ?? pilotInCommandId ?? missionWorkflowVersionId ?? craftIds ?? at ?? approval ?? given;
  if (raising && !edit.keepModificationTime && !set?.modificationTime) raise(mission);
};
