import { pick } from 'es-toolkit';
import {
  BACK_UP_MODAL_MESSAGE_MISSON_HAS_BEEN_CHANGED,
  BACK_UP_MODAL_MESSAGE_UNABLE_TO_UPDATE_MISSION,
} from '@/core/constants/missions';
import {
  type DisplayableMission,
  type LeftLandings,
  type MissionResult,
  MissionStatus,
  type Sortie,
} from '../../types';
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

/**
 * What stays of a marked copy that leaves the device. It has never sent its landings, and the server may take them again: then,
 * or once the crew has access again, a flight would stay in the air there for ever.
 */
export const toLeftLandings = (copy: MissionResult): LeftLandings | undefined => {
  const { forBackup, forBackupMessage, refusedVersion } = copy;
  if (!forBackup || refusedVersion || forBackupMessage === BACK_UP_MODAL_MESSAGE_UNABLE_TO_UPDATE_MISSION)
    return undefined;
  return {
    ...pick(copy, ['id', 'actualStartTime', 'actualEndTime']),
    sorties: copy.sorties.map((flown) => pick(flown, ['id', 'unsavedId', 'takeOff', 'status', 'startTime', 'endTime'])),
  };
};

type Flown = LeftLandings['sorties'][number];

const withLanding = (served: Sortie, flown: Flown | undefined): Sortie =>
  flown && hasLanded(flown) && isInTheAir(served) && sameInstant(served.startTime, flown.startTime)
    ? noteEdits(served, { ...served, ...pick(flown, ['status', 'endTime', 'takeOff']), dirty: true }, [
        'status',
        'endTime',
      ])
    : served;

/** The server's copy of a mission as the working one. */
export const toServersCopy = (mission: DisplayableMission, deviceIdentifier: string): MissionResult => ({
  ...newRemoteMissionToMissionResult(mission, deviceIdentifier),
  // By this time a list that was asked for earlier is recognised as older, and one of the same age changes nothing.
  ...pick(mission, ['modificationTime', 'actualStartTime', 'actualEndTime']),
});

/** A new `copy` of the server's with the landings that are still to be sent. */
export const withLandings = (
  mission: DisplayableMission,
  copy: MissionResult,
  leftLandings: LeftLandings[],
  deviceIdentifier: string,
): MissionResult => {
  const left = leftLandings.find(({ id }) => id === mission.id);
  if (!left || isClosedToPosts(mission.status) || isHeldElsewhere(mission, deviceIdentifier)) return copy;
  const isInstantLanding =
    sameInstant(mission.actualStartTime, left.actualStartTime) && !hasInstantFlight(mission, left);
  const sorties = copy.sorties.map((served) => withLanding(served, findTwin(left.sorties, served)));
  return {
    ...copy,
    sorties,
    dirty: isInstantLanding || sorties.some(({ dirty }) => dirty),
    ...(isInstantLanding && { status: MissionStatus.DONE_FLYING, actualEndTime: left.actualEndTime }),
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
  const left = isOnlyChanged(record, marked) ? [marked] : [];
  const copy = withLandings(record, toServersCopy(record, deviceIdentifier), left, deviceIdentifier);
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
