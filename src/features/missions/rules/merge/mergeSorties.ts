import { omitBy } from 'es-toolkit';
import { randomId } from '@/platform/randomId';
import type { MissionResult, ServerSortie, Sortie } from '../../types';
import { keepCurrentLast } from '../flights/currentFlight';
import { hasLanded, hasTakenOff, isBehind } from '../flights/flightStatus';
import { findTwin } from '../flights/sortieTwins';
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
  /** Nothing waits to be sent, so that the office's corrections count. */
  clean?: boolean;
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

/** Two devices may take off with the same planned flight, each without knowing of the other: then it has become two. */
const withOwnTakeOffs = (server: ServerSortie[], local: Sortie[]) =>
  local.map((sortie) => {
    const twin = sortie.dirty && sortie.startTime ? findTwin(server, sortie) : undefined;
    const isOther = twin?.startTime && !sameInstant(twin.startTime, sortie.startTime);
    return isOther ? { ...sortie, id: undefined, unsavedId: randomId() } : sortie;
  });

/** With the server's fields, but for those that it does not tell. */
const asOnServer = (own: Sortie, sortie: ServerSortie): Sortie => {
  const { formResponses, metaData, unsavedId } = own;
  return { ...own, ...prepareSortie(sortie), formResponses, metaData, unsavedId };
};

/** A flight never goes back. Of two landings the earlier counts: who stops the timer later only tidies up. */
const withProgress = (own: Sortie, sortie: ServerSortie): Sortie => {
  if (hasTakenOff(sortie) && !hasTakenOff(own)) return asOnServer(own, sortie);
  const { id, status, endTime } = sortie;
  const hasEndedFirst = hasLanded(sortie) && (!hasLanded(own) || (endTime && isLater(own.endTime, endTime)));
  if (hasEndedFirst) return { ...own, id, status, endTime };
  return own.id === id ? own : { ...own, id };
};

/**
 * The server's flights in its order, then those that only the device knows, numbered on. The flight that the crew has not
 * finished stays last.
 */
export const mergeSorties = (
  server: ServerSortie[],
  held: Sortie[],
  { skipped = [], clean, step }: Options = {},
): Sortie[] => {
  const local = withOwnTakeOffs(server, held);
  const own = new Set(local);
  const merged = server
    .filter((sortie) => !findTwin(skipped, sortie))
    .map((sortie) => {
      const twin = findTwin([...own], sortie);
      if (!twin) return prepareNewSortie(sortie);
      own.delete(twin);
      const isNewer = clean && isLater(sortie.modificationTime, twin.modificationTime) && !isBehind(sortie, twin);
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
