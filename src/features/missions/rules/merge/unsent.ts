import { ApprovalStatus } from '@/features/planMission/types';
import { MissionMessageType, type MissionResult, MissionStatus } from '../../types';
import { isTimerRunning } from '../flights/currentFlight';
import { hasMissionEnded } from '../status';

const hasUnsentMessage = ({ discussions }: MissionResult) =>
  discussions?.some(
    ({ status }) => status === MissionMessageType.UPLOADING || status === MissionMessageType.REQUIRES_UPLOADING,
  );

const hasUnsentAcceptance = ({ approvalConditions, approvals }: MissionResult) =>
  approvalConditions?.some(
    ({ id, approvalConditionsAccepted }) =>
      approvalConditionsAccepted &&
      approvals?.some((approval) => approval.id === id && approval.status === ApprovalStatus.APPROVED),
  );

/** Only the server sets `signoffTime`, so a sign-off without it is unsent. */
const hasUnsentSignoff = ({ serviceabilitySignoff }: MissionResult) =>
  serviceabilitySignoff?.some(({ signoffTime }) => !signoffTime);

/** Acceptances and sign-offs set no mark, but wait for the next upload, at the latest the mission's end. */
const waitsForNextUpload = (result: MissionResult) =>
  !hasMissionEnded(result.status) && (hasUnsentAcceptance(result) || hasUnsentSignoff(result));

/** Whether the copy holds work of the crew that the server does not have. */
export const isUnsent = (result: MissionResult): boolean =>
  Boolean(
    result.dirty || result.forBackup || result.cutOffDraft || hasUnsentMessage(result) || waitsForNextUpload(result),
  );

/** Whether something is unfinished here: there is unsent work, or a flight in the air. */
export const isAtWork = (local: MissionResult) => local.dirty || isTimerRunning(local);

/**
 * Whether the server has accepted the end that was given here. Whatever differs there now was changed by the office.
 */
export const hasSentEnd = ({ status, dirty }: MissionResult): boolean => hasMissionEnded(status) && !dirty;

/** Whether the working copy stays if the server's list lacks its mission, as during a flight. */
export const outlivesRefresh = (result: MissionResult): boolean =>
  typeof result.id === 'string' ||
  isUnsent(result) ||
  isTimerRunning(result) ||
  (Boolean(result.unsavedMissionId) && result.status !== MissionStatus.DRAFT);
