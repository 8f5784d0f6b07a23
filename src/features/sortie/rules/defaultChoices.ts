import { findPilotInCommand } from '@/features/missions/rules/lookups';
import type { Sortie } from '@/features/missions/types';
import {
  type Choices,
  choicesOf,
  type FlightResources,
  findCraft,
  findEntry,
  getPilotList,
  needsBatterySet,
  RECONCILE_LATER,
} from './choices';

/**
 * The flight's own pilot, or the unlisted pilot of the previous flight (`before`), or the pilot in command. If the
 * flight's own pilot has left the crew, nobody is suggested.
 */
export const getDefaultPilot = (resources: FlightResources, flight: Partial<Sortie>, before?: Sortie) => {
  const unlisted = (id?: string | null) => findEntry(resources.unlistedPersonnel, id)?.id;
  const listed = (id?: number | null) => findEntry(getPilotList(resources), id)?.id ?? null;
  const own = unlisted(flight.unlistedPilotId);
  if (own || flight.pilotId != null) return own ?? listed(flight.pilotId);
  return unlisted(before?.unlistedPilotId) ?? listed(findPilotInCommand(resources.crew)?.person?.id);
};

/** Follows the same rules as `getDefaultPilot`. The last resort is the mission's first RPA. */
export const getDefaultCraft = (resources: FlightResources, flight: Partial<Sortie>, before?: Sortie) => {
  const unlisted = (id?: string | null) => findEntry(resources.unlistedRpas, id)?.id;
  const own = unlisted(flight.unlistedRpaId);
  if (own || flight.craftId != null) return own ?? findCraft(resources, flight.craftId ?? null)?.id ?? null;
  return unlisted(before?.unlistedRpaId) ?? resources.crafts.find(({ id }) => id)?.id ?? null;
};

/** The choices with which the set-up of `flight` opens. Those that the crew has already made are kept. */
export const getDefaultChoices = (resources: FlightResources, flight: Sortie, before?: Sortie): Choices => {
  const own = choicesOf(flight);
  const isAmbiguous = !before && (resources.crafts.length > 1 || resources.unlistedRpas.length > 1);
  const craft = isAmbiguous && own.craft === null ? null : getDefaultCraft(resources, flight, before);
  const batterySet =
    flight.batterySetId ??
    findEntry(resources.unlistedBatterySets, flight.unlistedBatterySetId)?.id ??
    (before?.batterySetId === RECONCILE_LATER ? RECONCILE_LATER : null);
  return {
    pilot: getDefaultPilot(resources, flight, before),
    craft,
    batterySet: needsBatterySet(resources, craft) ? batterySet : RECONCILE_LATER,
  };
};
