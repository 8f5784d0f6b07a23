import { isEqual, omitBy, pick, sumBy } from 'es-toolkit';
import { randomId } from '@/platform/randomId';
import type { MissionResult, ServerSortie, Sortie } from '../../types';
import { keepCurrentLast } from '../flights/currentFlight';
import { hasLanded, hasTakenOff, isBehind } from '../flights/flightStatus';
import { findTwin, toSendAgain, withServerId } from '../flights/sortieTwins';
import { isLater, sameInstant } from '../instants';

/** A server flight as the device stores it: ids in place of the unlisted records. */
export const prepareSortie = ({
  unlistedPilot,
  unlistedRpa,
  unlistedBatterySet,
  unlistedEquipment,
  ...sortie
}: ServerSortie): Sortie => ({
  ...sortie,
  unsavedId: sortie.unsavedId ?? undefined,
  equipmentIds: sortie.equipmentIds ?? [],
  formResponses: {},
  dirty: false,
  unlistedPilotId: unlistedPilot?.id ?? null,
  unlistedRpaId: unlistedRpa?.id ?? null,
  unlistedBatterySetId: unlistedBatterySet?.id ?? null,
  unlistedEquipmentIds: (unlistedEquipment ?? []).map(({ id }) => id),
});

const UNLISTED_IDS = ['unlistedPilotId', 'unlistedRpaId', 'unlistedBatterySetId'];

/** An id left out of the next post keeps what the server has; null would clear it. */
const prepareNewSortie = (sortie: ServerSortie): Sortie =>
  omitBy(prepareSortie(sortie), (value, key) => value === null && UNLISTED_IDS.includes(key)) as Sortie;

type Options = {
  /** Flights that the device has removed. */
  skipped?: MissionResult['skippedSorties'];
  /** Other devices have flown the mission too, and may still post. */
  isShared?: boolean;
  /** Where the crew is. */
  step?: MissionResult['missionStep'];
};

/** A flight whose number an earlier one has takes the next that is free. */
const withDistinctNumbers = (sorties: Sortie[]) => {
  const taken = new Set<number>();
  return sorties.map((sortie) => {
    const next = taken.has(sortie.number) ? { ...sortie, number: Math.max(...taken) + 1 } : sortie;
    taken.add(next.number);
    return next;
  });
};

const MINUTE = 60_000;

const flownBy = ({ pilotId, craftId, unlistedPilotId = null, unlistedRpaId = null }: Sortie) => [
  pilotId,
  craftId,
  unlistedPilotId,
  unlistedRpaId,
];
const isFlownAlike = (server: ServerSortie, own: Sortie) => isEqual(flownBy(prepareSortie(server)), flownBy(own));

/**
 * Whether the server's flight has the take-off of this device's. Another time is the server's coarser form, or a correction
 * once it has accepted the take-off: that leaves the landing or who flew. Another device may also have put its own flight in
 * this one's place.
 */
const isSameTakeOff = (server: ServerSortie, own: Sortie, isShared: boolean | undefined) => {
  if (sameInstant(server.startTime, own.startTime)) return true;
  const hasSameEnd = server.endTime && sameInstant(server.endTime, own.endTime);
  if (own.takeOff === 'sent') return !isShared || hasSameEnd || isFlownAlike(server, own);
  return (
    isFlownAlike(server, own) && Math.abs(Date.parse(server.startTime ?? '') - Date.parse(own.startTime ?? '')) < MINUTE
  );
};

/** As a flight that the server does not know yet. */
export const asNew = (sortie: Sortie, unsavedId = randomId()): Sortie => ({
  ...toSendAgain(sortie),
  id: undefined,
  unsavedId,
  movedFrom: pick(sortie, ['id', 'unsavedId']),
  takeOff: 'unsent',
});

/** Two devices may take off with the same planned flight, each without knowing of the other: then it has become two. */
const withOwnTakeOffs = (server: ServerSortie[], local: Sortie[], isShared: boolean | undefined) =>
  local.map((sortie): Sortie => {
    const twin = sortie.takeOff && sortie.startTime ? findTwin(server, sortie) : undefined;
    if (!twin) return sortie;
    if (twin.startTime && !isSameTakeOff(twin, sortie, isShared)) return asNew(sortie);
    const takeOff = twin.startTime ? 'sent' : 'unsent';
    return sortie.takeOff === takeOff ? sortie : { ...sortie, takeOff };
  });

export const countPositions = ({ metaData }: Pick<Sortie, 'metaData'>): number =>
  sumBy(metaData ?? [], ({ sortieUserTimePlaces }) => sortieUserTimePlaces?.length ?? 0);

/** Positions are only ever added: of two copies of a track the longer is the whole one. */
const withWholeTrack = (own: Sortie, sortie: ServerSortie): Sortie =>
  countPositions(sortie) > countPositions(own) ? { ...own, metaData: sortie.metaData } : own;

/** With the server's fields, but for those that it does not tell. */
const asOnServer = (own: Sortie, sortie: ServerSortie): Sortie => {
  const { formResponses, metaData, unsavedId } = own;
  return { ...withServerId(own, sortie.id), ...prepareSortie(sortie), formResponses, metaData, unsavedId };
};

/** A flight never goes back. Of two landings the earlier counts: who stops the timer later only tidies up. */
const withProgress = (own: Sortie, sortie: ServerSortie): Sortie => {
  if (hasTakenOff(sortie) && !hasTakenOff(own)) return asOnServer(own, sortie);
  const { status, endTime } = sortie;
  // A landing from before the take-off is that of another flight, which a late post has put in this one's place.
  const isEarlierEnd = endTime && isLater(own.endTime, endTime) && !isLater(own.startTime, endTime);
  const hasEndedFirst = hasLanded(sortie) && (!hasLanded(own) || isEarlierEnd);
  const next = withServerId(own, sortie.id);
  return hasEndedFirst ? { ...next, status, endTime } : next;
};

/**
 * The server's flights in its order, then those that only the device knows, numbered on. The flight that the crew has not
 * finished stays last.
 */
export const mergeSorties = (
  server: ServerSortie[],
  held: Sortie[],
  { skipped = [], isShared, step }: Options = {},
): Sortie[] => {
  const local = withOwnTakeOffs(server, held, isShared);
  const own = new Set(local);
  const merged = server
    .filter((sortie) => {
      const gone = findTwin(skipped, sortie);
      // One that was only being prepared here may have been flown elsewhere since.
      return !gone || (hasTakenOff(sortie) && !gone.hadTakenOff);
    })
    .map((sortie) => {
      const known = findTwin([...own], sortie);
      if (!known) return prepareNewSortie(sortie);
      own.delete(known);
      const twin = withWholeTrack(known, sortie);
      const isNewer = !twin.dirty && isLater(sortie.modificationTime, twin.modificationTime) && !isBehind(sortie, twin);
      return isNewer ? asOnServer(twin, sortie) : withProgress(twin, sortie);
    });
  const listed = withDistinctNumbers(merged);
  const highest = Math.max(0, ...listed.map(({ number }) => number));
  const added = [...own].map((sortie, i) => {
    const number = highest + 1 + i;
    return sortie.number === number ? sortie : { ...sortie, number };
  });
  return keepCurrentLast([...listed, ...added], local, step);
};
