import { pick } from 'es-toolkit';
import { BACK_UP_MODAL_MESSAGE_MISSON_HAS_BEEN_CHANGED } from '@/core/constants/missions';
import { type DisplayableMission, type MissionResult, MissionStatus, type Sortie } from '../../types';
import { newRemoteMissionToMissionResult } from '../conversion';
import { noteEdits } from '../flights/flightEdits';
import { hasLanded, hasTakenOff, isInTheAir } from '../flights/flightStatus';
import { findTwin } from '../flights/sortieTwins';
import { sameInstant } from '../instants';
import { isHeldElsewhere } from '../primaryDevice';
import { isClosedToPosts } from '../status';
import { hasInstantFlight } from './instantEnds';

/** Whether the server still takes posts of the mission: only the marked copy no longer fits its plan. */
export const isOnlyChanged = (
  { status }: DisplayableMission,
  { forBackupMessage, refusedVersion }: MissionResult,
): boolean =>
  forBackupMessage === BACK_UP_MODAL_MESSAGE_MISSON_HAS_BEEN_CHANGED && !refusedVersion && !isClosedToPosts(status);

const withLanding = (served: Sortie, flown: Sortie | undefined): Sortie =>
  flown && hasLanded(flown) && isInTheAir(served)
    ? noteEdits(served, { ...served, ...pick(flown, ['status', 'endTime', 'takeOff']), dirty: true }, [
        'status',
        'endTime',
      ])
    : served;

/**
 * The server's copy as the working one. A copy that was marked for backup has never sent its landing: without that its flight
 * would stay in the air there for ever.
 */
export const toServersCopy = (
  mission: DisplayableMission,
  deviceIdentifier: string,
  marked?: MissionResult,
): MissionResult => {
  const copy: MissionResult = {
    ...newRemoteMissionToMissionResult(mission, deviceIdentifier),
    // By its time a list that was already on its way is known for older; one of the same time brings nothing.
    ...pick(mission, ['modificationTime', 'actualStartTime', 'actualEndTime']),
  };
  if (!marked || !isOnlyChanged(mission, marked) || isHeldElsewhere(mission, deviceIdentifier)) return copy;
  const isInstantLanding =
    sameInstant(mission.actualStartTime, marked.actualStartTime) && !hasInstantFlight(mission, marked);
  const sorties = copy.sorties.map((served) => withLanding(served, findTwin(marked.sorties, served)));
  return {
    ...copy,
    sorties,
    dirty: isInstantLanding || sorties.some(({ dirty }) => dirty),
    ...(isInstantLanding && { status: MissionStatus.DONE_FLYING, actualEndTime: marked.actualEndTime }),
  };
};

/** Whether a flight is lost with a marked copy: one that is in the air here, or that the server lacks. */
export const isLastOfFlight = (
  mission: DisplayableMission | undefined,
  marked: MissionResult,
  deviceIdentifier: string,
): boolean => {
  if (!mission) return true;
  const nothing = { sorties: [], actualStartTime: null, actualEndTime: null };
  const record = mission.status === MissionStatus.DELETED ? { ...mission, ...nothing } : mission;
  const copy = toServersCopy(record, deviceIdentifier, marked);
  const isKept = (flown: Sortie) => {
    const served = findTwin(copy.sorties, flown);
    return Boolean(served && hasLanded(served));
  };
  // The server is to have the landing of an instant mission too, also of one that is still in the air.
  const landed = { ...marked, actualEndTime: marked.actualEndTime ?? marked.actualStartTime };
  return (
    marked.sorties.some((flown) => hasTakenOff(flown) && !isKept(flown)) ||
    !hasInstantFlight({ ...record, ...pick(copy, ['actualEndTime']) }, landed)
  );
};
