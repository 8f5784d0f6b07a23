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

/** What the crew chooses or writes of a flight. Its status, times and track are compared by rules of their own below. */
type Entered = Exclude<
  keyof ReturnType<typeof toFlightContent>,
  'number' | 'status' | 'startTime' | 'endTime' | 'duration' | 'durationSource' | 'manualStartTime' | 'metaData'
>;

/** By name, so that none can be left out. */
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

/** Others may have filled in since what is blank here. An emptied text is an entry. */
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

/** Of two copies the longer is the whole one. */
const hasTrack = (served: ServerSortie, held: Sortie): boolean =>
  countPositions({ metaData: trackUntil(held, served.endTime) }) <= countPositions(served);

/** Whether nothing is lost of a flight, as far as it was flown or changed here. Another landing adds nothing to the first. */
const hasFlight = (mission: DisplayableMission, local: MissionResult, held: Sortie, isAnswered: boolean): boolean => {
  const served = findServed(mission.sorties, held);
  // Who has flown a flight has answered for it. One that nobody has flown is worth its answers.
  if (!hasTakenOff(held)) return !isAnswered || Boolean(served && hasTakenOff(served));
  if (!served) return !held.takeOff && !held.dirty && !isAnswered;
  // Two crews may have taken off with one planned flight.
  if (isBehind(served, held) || (held.takeOff && !isSameTakeOff(served, held))) return false;
  return !isAnswered && hasEntries(served, held) && (!local.dirty || hasTrack(served, held));
};

const isLanded = ({ sorties }: DisplayableMission, flight: Sortie | undefined) => {
  const served = flight && findTwin(sorties, flight);
  return Boolean(served && hasLanded(served));
};

/** Others have flown on since. In an open mission no end that was given here would count. */
const isFlownOn = ({ sorties }: DisplayableMission, local: MissionResult): boolean =>
  sorties.some((served) => served.startTime && !findTwin(local.sorties, served));

/** What the crew has completed is more than a cancelled mission. */
const hasEnd = (mission: DisplayableMission, local: MissionResult): boolean =>
  !isMissionCancelled(mission.status) ||
  !hasMissionEnded(local.status) ||
  isMissionCancelled(endOf(local)) ||
  isFlownOn(mission, local);

/**
 * Whether the server's record of a mission holds all that this copy does, so that the copy may become the server's without a
 * loss. Messages, photos and logs are sent by themselves.
 */
export const isAllOnServer = (mission: DisplayableMission, local: MissionResult): boolean => {
  if (hasSentEnd(local)) return true;
  if (mission.status === MissionStatus.DELETED) return !isAtWork(local);
  // The end has taken all answers and sign-offs along.
  const isEndThere = isOwnEnd(mission, local);
  // A backup holds its own crew's answers: nobody has to choose between them and another device's.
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
