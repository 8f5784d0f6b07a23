import { getCurrentFlightDurationInNumber, numberToString } from '@/core/durations';
import { PropulsionSystem } from '@/features/maintenance/types';
import { millisecondToHMS } from '@/features/missions/rules/flights/durations';
import { getRpaPropulsionSystemById } from '@/features/missions/rules/lookups';
import type { Sortie } from '@/features/missions/types';
import {
  type FlightResources,
  findEntry,
  getPilotList,
  getUnlistedPilotList,
  knownCrafts,
  knownCrew,
  markUnlisted,
} from '@/features/sortie/rules/choices';

const unlistedLabel = (list: { id: string; name: string }[], id?: string | null) =>
  id ? markUnlisted(findEntry(list, id)?.name || 'Unknown') : undefined;

/** The start in the device's time zone. A flight that was added later has none. */
const startLabel = (startTime?: string | null) => {
  const start = new Date(startTime ?? Number.NaN);
  const hours = start.getHours();
  if (Number.isNaN(hours)) return '--:--';
  return `${hours}:${numberToString(start.getMinutes())}${hours < 12 ? 'am' : 'pm'} (Local)`;
};

/** The texts on a flight's card. */
export const getRecordLabels = (resources: FlightResources, flight: Sortie) => {
  const crafts = knownCrafts(resources);
  const propulsion = flight.unlistedRpaId
    ? PropulsionSystem.ELECTRIC
    : getRpaPropulsionSystemById(flight.craftId, crafts, resources.rpaTypes);
  const batterySet =
    unlistedLabel(resources.unlistedBatterySets, flight.unlistedBatterySetId) ??
    findEntry(resources.batterySets, flight.batterySetId)?.name;
  return {
    start: startLabel(flight.startTime),
    duration: millisecondToHMS(getCurrentFlightDurationInNumber(flight) * 1000),
    pilot:
      unlistedLabel(getUnlistedPilotList(resources), flight.unlistedPilotId) ??
      findEntry(getPilotList({ crew: knownCrew(resources) }), flight.pilotId)?.name ??
      'Unknown',
    rpa: unlistedLabel(resources.unlistedRpas, flight.unlistedRpaId) ?? findEntry(crafts, flight.craftId)?.nickname,
    propulsion,
    batterySet: propulsion === PropulsionSystem.ELECTRIC ? batterySet : undefined,
  };
};
