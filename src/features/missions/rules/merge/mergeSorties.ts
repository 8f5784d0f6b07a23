import { omitBy } from 'es-toolkit';
import type { MissionResult, ServerSortie, Sortie } from '../../types';
import { keepCurrentLast } from '../flights/currentFlight';
import { findTwin } from '../flights/sortieTwins';
import { isLater } from '../instants';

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

/**
 * The server's flights in its order, then those that only the device knows, numbered on. The flight that the crew has not
 * finished stays last.
 */
export const mergeSorties = (
  server: ServerSortie[],
  local: Sortie[],
  { skipped = [], clean, step }: Options = {},
): Sortie[] => {
  const own = new Set(local);
  const merged = server
    .filter((sortie) => !findTwin(skipped, sortie))
    .map((sortie) => {
      const twin = findTwin([...own], sortie);
      if (!twin) return prepareNewSortie(sortie);
      own.delete(twin);
      if (clean && isLater(sortie.modificationTime, twin.modificationTime)) {
        const { formResponses, metaData, unsavedId } = twin;
        return { ...twin, ...prepareSortie(sortie), formResponses, metaData, unsavedId };
      }
      return twin.id === sortie.id ? twin : { ...twin, id: sortie.id };
    });
  const listed = withDistinctNumbers(merged);
  const highest = Math.max(0, ...listed.map(({ number }) => number));
  const added = [...own].map((sortie, i) => {
    const number = highest + 1 + i;
    return sortie.number === number ? sortie : { ...sortie, number };
  });
  return keepCurrentLast([...listed, ...added], local, step);
};
