import { setAllNeedsSync } from '@/features/documentation/rules/unsentAnswers';
import { type DisplayableMission, MissionOutcome, type MissionResult, MissionStatus } from '../../types';
import { sameInstant } from '../instants';
import { isMissionCompletedOrCancelled } from '../status';
import { findServed } from './flightGuesses';
import { withoutSyncFailure } from './syncFailure';

/** The server keeps an incomplete mission as a cancelled one. */
export const endOf = ({ status, outcome }: MissionResult) =>
  outcome === MissionOutcome.INCOMPLETE ? MissionStatus.CANCELLED : status;

/** The server holds this device's own end of the mission: the post arrived, only its reply was lost. */
export const isOwnEnd = (mission: DisplayableMission, local: MissionResult): boolean =>
  isMissionCompletedOrCancelled(local.status) &&
  (mission.status === endOf(local) || mission.status === MissionStatus.FINALISED) &&
  sameInstant(mission.actualEndTime, local.actualEndTime) &&
  !sameInstant(local.knownEndTime, local.actualEndTime) &&
  local.sorties.every((sortie) => findServed(mission.sorties, sortie));

/** Likewise a cancellation before the flight, which has no time to be known by. Work done since then still counts. */
export const isOwnCancellation = (
  mission: DisplayableMission,
  { cancelRequested, status, dirty }: MissionResult,
): boolean =>
  Boolean(cancelRequested) && status === MissionStatus.ON_SITE && !dirty && mission.status === MissionStatus.CANCELLED;

/** The copy after a post whose reply was lost. */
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
