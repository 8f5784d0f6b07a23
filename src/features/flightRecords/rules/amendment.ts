import type { UnknownAction } from '@reduxjs/toolkit';
import { isEqual, omit } from 'es-toolkit';
import { findPilotInCommand } from '@/features/missions/rules/lookups';
import type { MissionCrewDetails, Sortie } from '@/features/missions/types';
import {
  type Choices,
  type ChoiceType,
  choicesOf,
  type FlightResources,
  findEntry,
  isListed,
  needsBatterySet,
  RECONCILE_LATER,
} from '@/features/sortie/rules/choices';
import { getDefaultCraft, getDefaultPilot } from '@/features/sortie/rules/defaultChoices';
import { toSeconds } from '@/features/sortie/rules/durationKeys';
import type { EntryId } from '@/features/sortie/rules/pickerEntries';
import { verifyNewFlightDetailsToBeSaved } from '@/features/sortie/rules/unlistedEntries';
import { type SortieDetails, SortieStatus } from '@/features/sortie/types';
import * as actions from '../actions';
import type { FlightRecordsAmendmentState } from '../types';

// Corrections to a flight stay in a buffer until the user saves them. Otherwise half-finished changes could be synced,
// or remain after the app was closed.

/** Names that tell the amendment screen what to open. */
export const NEW_FLIGHT = 'New';
export const FLIGHT_NOTE = 'FlightNote';
export const CONFIGURATION_NAMES = ['Configuration', 'Pilot', 'Rpa', 'BatterySets', 'Equipment'];

/** One more than the highest number, as the server's numbers may have gaps. */
export const nextFlightNumber = (sorties: Sortie[]) =>
  Math.max(sorties.length, ...sorties.map(({ number }) => number)) + 1;

/** The initial values of the form for a flight that was flown but not recorded. */
export const buildMissingFlight = (sorties: Sortie[], crew: MissionCrewDetails[]): Sortie => ({
  dirty: true,
  number: nextFlightNumber(sorties),
  pilotId: sorties.at(-1)?.pilotId ?? findPilotInCommand(crew)?.person?.id ?? null,
  craftId: null,
  batterySetId: null,
  status: SortieStatus.COMPLETED,
  equipmentIds: [],
  formResponses: {},
  unlistedEquipmentIds: [],
});

export const bufferChoice = (resources: FlightResources, type: ChoiceType, id: EntryId): UnknownAction => {
  if (type === 'pilot')
    return isListed(id)
      ? actions.storePilotBuffer(id)
      : actions.updateUnlistedPilotBuffer(findEntry(resources.unlistedPersonnel, id) ?? null);
  if (type === 'craft')
    return isListed(id)
      ? actions.storeRpaBuffer(id)
      : actions.updateUnlistedRpaBuffer(findEntry(resources.unlistedRpas, id) ?? null);
  return isListed(id)
    ? actions.storeBatterySetBuffer(id)
    : actions.updateUnlistedBatterySetBuffer(findEntry(resources.unlistedBatterySets, id) ?? null);
};

/** Suggests a pilot and an RPA if the flight has none. `last` is the mission's last flight. */
const proposals = (resources: FlightResources, flight: Sortie, name?: string, last?: Sortie): Partial<Choices> => {
  if (name === FLIGHT_NOTE) return {};
  if (name === NEW_FLIGHT)
    return { pilot: getDefaultPilot(resources, { pilotId: flight.pilotId, unlistedPilotId: last?.unlistedPilotId }) };
  const own = choicesOf(flight);
  return {
    pilot: own.pilot === null ? getDefaultPilot(resources, flight) : null,
    craft: own.craft === null ? getDefaultCraft(resources, flight) : null,
  };
};

/** Returns the actions that prepare the buffer for one flight, in order. */
export const getOpeningActions = (resources: FlightResources, flight: Sortie, name?: string, last?: Sortie) => {
  const { pilot, craft } = proposals(resources, flight, name, last);
  return [
    actions.resetFlightRecordsBuffer(),
    actions.overwriteEquipmentIdsBuffer(flight.equipmentIds),
    actions.overwriteUnlistedEquipmentIdsBuffer(flight.unlistedEquipmentIds),
    ...(pilot ? [bufferChoice(resources, 'pilot', pilot)] : []),
    ...(craft ? [bufferChoice(resources, 'craft', craft)] : []),
  ];
};

/** The pilot, RPA and battery set that the flight will have once the buffer is saved. */
export const getAmendedChoices = (buffer: FlightRecordsAmendmentState, stored?: Sortie): Choices => {
  const own = choicesOf(stored ?? {});
  return {
    pilot: buffer.pilotId ?? buffer.unlistedPilot?.id ?? own.pilot,
    craft: buffer.rpaId ?? buffer.unlistedRpa?.id ?? own.craft,
    batterySet: buffer.batterySetId ?? buffer.unlistedBatterySet?.id ?? own.batterySet,
  };
};

/** A listed choice clears the unlisted one and the other way round. Without a choice, both stay as they are. */
const either = <Entry>(id: number | null, unlisted: Entry | null) => {
  if (id !== null) return [id, null] as const;
  return unlisted ? ([null, unlisted] as const) : ([undefined, undefined] as const);
};

export const toSortieDetails = (buffer: FlightRecordsAmendmentState): SortieDetails => {
  const [pilotId, unlistedPilot] = either(buffer.pilotId, buffer.unlistedPilot);
  const [craftId, unlistedRpa] = either(buffer.rpaId, buffer.unlistedRpa);
  const [batterySetId, unlistedBatterySet] = either(buffer.batterySetId, buffer.unlistedBatterySet);
  return {
    duration: buffer.manualDuration ? toSeconds(buffer.manualDuration) : undefined,
    pilotId,
    unlistedPilot,
    craftId,
    unlistedRpa,
    batterySetId,
    unlistedBatterySet,
    equipmentIds: buffer.equipmentIds ?? [],
    unlistedEquipmentIds: buffer.unlistedEquipmentIds,
    notes: buffer.flightNote ?? undefined,
  };
};

/** Leaves out equipment that the user has not changed: saving it would undo changes that others have made since. */
export const withoutSameEquipment = (details: SortieDetails, opened: Sortie): SortieDetails =>
  omit(
    details,
    (['equipmentIds', 'unlistedEquipmentIds'] as const).filter((key) => isEqual(details[key], opened[key] ?? [])),
  );

/** The names of the details that a missing flight still needs before it can be recorded. */
export const verifyNewFlightDetailsSetup = (resources: FlightResources, details: SortieDetails): string[] => {
  const needsNone = details.batterySetId === RECONCILE_LATER || !needsBatterySet(resources, details.craftId ?? null);
  return verifyNewFlightDetailsToBeSaved(needsNone ? { ...details, batterySetId: 'none' } : details);
};
