import { isEqual } from 'es-toolkit';
import { listOvertaken } from '@/features/documentation/rules/overtaken';
import { hasUnsentAnswers } from '@/features/documentation/rules/unsentAnswers';
import {
  type DisplayableMission,
  type MissionResult,
  MissionStatus,
  type ServerSortie,
  type Sortie,
} from '../../types';
import { prepareSortie, toCrewRecords } from '../conversion';
import { isTimerRunning } from '../flights/currentFlight';
import { getUnsentFlightFields, type toFlightContent, toTold } from '../flights/flightEdits';
import { hasLanded, hasTakenOff, isBehind } from '../flights/flightStatus';
import { findTwin } from '../flights/sortieTwins';
import { sameInstant } from '../instants';
import { hasMissionEnded, isMissionCancelled } from '../status';
import { joinUnlisted, listUnsentDefects } from './crewRecords';
import { findServed, isSameTakeOff } from './flightGuesses';
import { hasInstantFlight, hasUnsentDuration } from './instantEnds';
import { countPositions, trackUntil } from './mergeSorties';
import { endOf, isOwnCancellation, isOwnEnd } from './ownEnd';
import { hasSentEnd, isAtWork } from './unsent';

/**
 * The fields of a flight that the crew chooses or writes. Its status, times and track have rules of their own below.
 */
type Entered = Exclude<
  keyof ReturnType<typeof toFlightContent>,
  'number' | 'status' | 'startTime' | 'endTime' | 'duration' | 'durationSource' | 'manualStartTime' | 'metaData'
>;

/** Written as an object, so that the compiler reports a missing field. */
const ENTERED = Object.keys({
  pilotId: true,
  craftId: true,
  batterySetId: true,
  equipmentIds: true,
  unlistedPilotId: true,
  unlistedRpaId: true,
  unlistedBatterySetId: true,
  unlistedEquipmentIds: true,
  manualDuration: true,
  notes: true,
  flightIssueStatus: true,
  interruptions: true,
  policyId: true,
} satisfies Record<Entered, true>) as Entered[];

/** Blank fields are not compared: others may have filled them in since. An emptied text is not blank. */
const isBlank = (value: unknown) => value === undefined || value === null || value === 0 || isEqual(value, []);

const hasEntries = (served: ServerSortie, held: Sortie): boolean => {
  const there = prepareSortie(served);
  const edits = getUnsentFlightFields(held);
  const own = edits ? ENTERED.filter((field) => edits.includes(field)) : ENTERED;
  return (
    own.every((field) => isBlank(held[field]) || isEqual(toTold(held[field]), toTold(there[field]))) &&
    (!held.manualStartTime || sameInstant(there.manualStartTime, held.manualStartTime))
  );
};

/** Whether the server has the whole track. Positions are only ever added, so the longer copy is the complete one. */
const hasTrack = (served: ServerSortie, held: Sortie): boolean =>
  countPositions({ metaData: trackUntil(held, served.endTime) }) <= countPositions(served);

/** Whether the server has all that was flown or entered here. A second landing of a flight adds nothing. */
const hasFlight = (mission: DisplayableMission, local: MissionResult, held: Sortie, isAnswered: boolean): boolean => {
  const served = findServed(mission.sorties, held);
  // A flight that was only prepared here holds only answers, which do not count if another crew has flown it.
  if (!hasTakenOff(held)) return !isAnswered || Boolean(served && hasTakenOff(served));
  if (!served) return !held.takeOff && !held.dirty && !isAnswered;
  // If two crews have taken off with the same planned flight, the server's entry may be the other crew's.
  if (isBehind(served, held) || (held.takeOff && !isSameTakeOff(served, held))) return false;
  return !isAnswered && hasEntries(served, held) && (!local.dirty || hasTrack(served, held));
};

const isLanded = ({ sorties }: DisplayableMission, flight: Sortie | undefined) => {
  const served = flight && findTwin(sorties, flight);
  return Boolean(served && hasLanded(served));
};

/** Whether another crew has flown since. As long as the mission is open, the end given here then does not count. */
const isFlownOn = ({ sorties }: DisplayableMission, local: MissionResult): boolean =>
  sorties.some((served) => served.startTime && !findTwin(local.sorties, served));

/**
 * Whether the server has the crew's end of the mission. If the crew has completed a mission that the server calls
 * CANCELLED, the completion would be lost, unless another crew has flown since.
 */
const hasEnd = (mission: DisplayableMission, local: MissionResult): boolean =>
  !isMissionCancelled(mission.status) ||
  !hasMissionEnded(local.status) ||
  isMissionCancelled(endOf(local)) ||
  isFlownOn(mission, local);

/**
 * Whether the server has everything that the working copy holds, so that its copy can replace this one without a loss.
 * Messages, photos and logs do not matter here, because they are sent separately.
 */
export const isAllOnServer = (mission: DisplayableMission, local: MissionResult): boolean => {
  if (hasSentEnd(local)) return true;
  if (mission.status === MissionStatus.DELETED) return !isAtWork(local);
  // If the server has the end that was given here, all answers and sign-offs have arrived with it.
  const isEndThere = isOwnEnd(mission, local);
  // A backup keeps even answers that another device has overtaken, and nobody has to choose.
  const isAnswered = ({ formResponses }: Pick<Sortie, 'formResponses'>) =>
    !isEndThere &&
    (hasUnsentAnswers(formResponses) || (local.forBackup === true && listOvertaken(formResponses).length > 0));
  const served = toCrewRecords(mission);
  return (
    local.sorties.every((held) => hasFlight(mission, local, held, isAnswered(held))) &&
    (!isTimerRunning(local) || isLanded(mission, local.sorties.at(-1))) &&
    (isEndThere || listUnsentDefects(mission, local).length === 0) &&
    (!local.dirty ||
      (!isAnswered(local) &&
        !local.editedFields &&
        isEqual({ ...served, ...joinUnlisted(mission, local) }, served) &&
        !hasUnsentDuration(mission, local) &&
        hasInstantFlight(mission, local) &&
        hasEnd(mission, local)))
  );
};

/** Whether the copy has nothing left to post to a mission that has ended. */
export const hasArrived = (mission: DisplayableMission, local: MissionResult): boolean =>
  hasSentEnd(local) || (isOwnEnd(mission, local) && isAllOnServer(mission, local)) || isOwnCancellation(mission, local);
