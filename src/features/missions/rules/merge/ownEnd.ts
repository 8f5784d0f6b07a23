import { setAllNeedsSync } from '@/features/documentation/rules/unsentAnswers';
import { type DisplayableMission, MissionOutcome, type MissionResult, MissionStatus } from '../../types';
import { sameInstant } from '../instants';
import { isMissionCompletedOrCancelled } from '../status';
import { findServed } from './flightGuesses';
import { withoutSyncFailure } from './syncFailure';

/** The status that the server gives to this end: it stores an incomplete mission as CANCELLED. */
export const endOf = ({ status, outcome }: MissionResult) =>
  outcome === MissionOutcome.INCOMPLETE ? MissionStatus.CANCELLED : status;

/** Whether the server has the end that was given here: the post has arrived, and only its reply was lost. */
export const isOwnEnd = (mission: DisplayableMission, local: MissionResult): boolean =>
  isMissionCompletedOrCancelled(local.status) &&
  (mission.status === endOf(local) || mission.status === MissionStatus.FINALISED) &&
  sameInstant(mission.actualEndTime, local.actualEndTime) &&
  !sameInstant(local.knownEndTime, local.actualEndTime) &&
  local.sorties.every((sortie) => findServed(mission.sorties, sortie));

/** Like `isOwnEnd`, for a cancellation requested before the flight. Unsent work done since still counts. */
export const isOwnCancellation = (
  mission: DisplayableMission,
  { cancelRequested, status, dirty }: MissionResult,
): boolean =>
  Boolean(cancelRequested) && status === MissionStatus.ON_SITE && !dirty && mission.status === MissionStatus.CANCELLED;

/** The working copy without its marks, as if the reply to the last post had arrived. */
export const asSent = <R extends MissionResult>(local: R): R => ({
  ...withoutSyncFailure(local),
  dirty: false,
  formResponses: setAllNeedsSync(local.formResponses, false),
  sorties: local.sorties.map((sortie) => ({
    ...sortie,
    dirty: false,
    formResponses: setAllNeedsSync(sortie.formResponses, false),
  })),
});
