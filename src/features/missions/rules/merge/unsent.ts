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

/** Only the server gives a sign-off its time. */
const hasUnsentSignoff = ({ serviceabilitySignoff }: MissionResult) =>
  serviceabilitySignoff?.some(({ signoffTime }) => !signoffTime);

/** Acceptances and sign-offs wait without making the copy dirty, and go with the mission's end at the latest. */
const waitsForNextUpload = (result: MissionResult) =>
  !hasMissionEnded(result.status) && (hasUnsentAcceptance(result) || hasUnsentSignoff(result));

/** Holds work of the crew that the server does not have. */
export const isUnsent = (result: MissionResult): boolean =>
  Boolean(
    result.dirty || result.forBackup || result.cutOffDraft || hasUnsentMessage(result) || waitsForNextUpload(result),
  );

/** Something here is not finished: unsent work, or a flight in the air. */
export const isAtWork = (local: MissionResult) => local.dirty || isTimerRunning(local);

/** The server has accepted the mission's end from here. Whatever differs there by now, the office has changed. */
export const hasSentEnd = ({ status, dirty }: MissionResult): boolean => hasMissionEnded(status) && !dirty;

/** Whether the working copy stays when the server's list lacks its mission. A landing that is still to come is work too. */
export const outlivesRefresh = (result: MissionResult): boolean =>
  typeof result.id === 'string' ||
  isUnsent(result) ||
  isTimerRunning(result) ||
  (Boolean(result.unsavedMissionId) && result.status !== MissionStatus.DRAFT);
