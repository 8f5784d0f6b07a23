import { type NoticeListEntry, NoticeRelevance, OperatingRequirement } from '@/features/notices/types';
import { CoreRole } from '@/features/organisations/types';
import type {
  FlyGateDiagnostics,
  FlyGateTerms,
  MissionCrewEntry,
  MissionRole,
  NewMissionDetails,
  NewMissionLocation,
  RegisterStatusEntry,
} from '../../types';
import { hasPlannedLocationGeometry } from '../flightArea';
import { getRegisterStatusAllowedToFly, getWorstEnforcementOutcome } from '../registerStatuses';
import { hasRpa } from './validation';

const { ACKNOWLEDGE, BLOCK } = OperatingRequirement;

/** `acknowledged` is the user's own acknowledgement, on the device or on the server. */
export type GateNotice = Pick<NoticeListEntry, 'id' | 'operatingRequirement'> &
  Partial<Pick<NoticeListEntry, 'acknowledged' | 'acknowledgementTime' | 'acknowledgedOnServer'>> & {
    acknowledgementList?: { personId: number }[];
    missionNoticeStatus?: NoticeRelevance;
    notice?: { operatingRequirement: OperatingRequirement };
  };

export const areNoticesAcknowledgedForMissionPlanning = (notices: GateNotice[], userId: number | undefined) =>
  notices.every(
    ({ operatingRequirement, acknowledged, acknowledgementList }) =>
      operatingRequirement !== ACKNOWLEDGE ||
      acknowledged ||
      acknowledgementList?.some(({ personId }) => personId === userId),
  );

export const blockerNoticesExist = (notices: GateNotice[]) =>
  notices.some(
    ({ missionNoticeStatus, operatingRequirement, notice }) =>
      missionNoticeStatus === NoticeRelevance.BLOCK ||
      operatingRequirement === BLOCK ||
      notice?.operatingRequirement === BLOCK,
  );

type Registers = { roles: readonly MissionRole[]; pilotStatuses: RegisterStatusEntry[] };

/** Whether the registers allow the crew's pilots to fly. Observers and the RPAs' own statuses do not count. */
const arePilotsAllowed = (crew: MissionCrewEntry[], { roles, pilotStatuses }: Registers) => {
  const flying = roles.filter(({ coreRole }) => coreRole === CoreRole.PILOT || coreRole === CoreRole.PILOT_IN_COMMAND);
  const pilotIds = crew
    .filter(({ missionRoleId }) => flying.some(({ id }) => id === missionRoleId))
    .flatMap(({ personId }) => personId ?? []);
  return getRegisterStatusAllowedToFly(getWorstEnforcementOutcome(pilotIds, pilotStatuses)).value;
};

export type GateFacts = Registers & {
  draft: NewMissionDetails;
  location: NewMissionLocation;
  isSaving: boolean;
  isLocked: boolean;
  isWorkflowMatched: boolean;
  hasUnclearInput: boolean;
  /** The progress of the pre-submit documentation; absent while there is none. */
  documentation?: { progress: number; total: number };
  notices: GateNotice[];
  userId: number | undefined;
  /** True while an answer that may forbid the flight is still expected. The same holds for the next three. */
  awaitsAirspace: boolean;
  awaitsNotices: boolean;
  awaitsRegisters: boolean;
  awaitsDocumentation: boolean;
};

const getFlyGateTerms = ({ draft, documentation, notices, ...facts }: GateFacts): FlyGateTerms => ({
  saving: facts.isSaving,
  noMissionType: !draft.missionTypeId,
  noWorkflow: !draft.missionWorkflowVersionId,
  workflowNotMatched: !facts.isWorkflowMatched,
  noAircraft: !hasRpa(draft),
  noCrew: draft.missionCrew.length === 0,
  noName: !draft.name,
  documentationIncomplete: facts.awaitsDocumentation || documentation?.progress !== documentation?.total,
  locked: facts.isLocked,
  locationInvalid: facts.awaitsAirspace || !hasPlannedLocationGeometry(facts.location),
  noticesNotAcknowledged: !areNoticesAcknowledgedForMissionPlanning(notices, facts.userId),
  blockingNotices: facts.awaitsNotices || blockerNoticesExist(notices),
  registerBlocks: facts.awaitsRegisters || !arePilotsAllowed(draft.missionCrew, facts),
  unclearNumber: facts.hasUnclearInput,
});

export type FlyGate = Pick<FlyGateDiagnostics, 'isDisabled' | 'blocking' | 'notices'>;

export const evaluateFlyGate = (facts: GateFacts): FlyGate => {
  const terms = getFlyGateTerms(facts);
  const blocking = (Object.keys(terms) as (keyof FlyGateTerms)[]).filter((term) => terms[term]);
  const notices = facts.notices.flatMap(({ id, operatingRequirement: requirement, ...own }) =>
    requirement === ACKNOWLEDGE || requirement === BLOCK
      ? { id, requirement, localAck: Boolean(own.acknowledgementTime), serverAck: Boolean(own.acknowledgedOnServer) }
      : [],
  );
  return { isDisabled: blocking.length > 0, blocking, notices };
};
