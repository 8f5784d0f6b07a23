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

/** Whether a copy is marked only for a changed plan, so that the server still takes posts of the mission. */
export const isOnlyChanged = (
  { status }: DisplayableMission,
  { forBackupMessage, refusedVersion }: MissionResult,
): boolean =>
  forBackupMessage === BACK_UP_MODAL_MESSAGE_MISSON_HAS_BEEN_CHANGED && !refusedVersion && !isClosedToPosts(status);

/**
 * The landings of a marked copy that is removed from the device. They have never been sent. They are kept until the
 * server takes them, or the flights would stay in the air there for ever.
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

/** Makes a working copy from the server's copy of a mission. */
export const toServersCopy = (mission: DisplayableMission, deviceIdentifier: string): MissionResult => ({
  ...newRemoteMissionToMissionResult(mission, deviceIdentifier),
  // `modificationTime` shows the next refresh whether its copy is older or has not changed.
  ...pick(mission, ['modificationTime', 'actualStartTime', 'actualEndTime']),
});

/** Adds the landings that are still to be sent to a new `copy` of the mission. */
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

/** Whether a flight would be lost with a marked copy: one that is in the air here, or that the server lacks. */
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
  // An instant mission that is still in the air counts as landed here, because the server has to get its landing too.
  const landed = { ...marked, actualEndTime: marked.actualEndTime ?? marked.actualStartTime };
  return (
    marked.sorties.some((flown) => hasTakenOff(flown) && !isKept(flown)) ||
    !hasInstantFlight({ ...record, ...pick(copy, ['actualEndTime']) }, landed)
  );
};
