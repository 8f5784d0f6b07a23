import type { UnknownAction } from '@reduxjs/toolkit';
import * as flights from '@/features/missionDetails/actions/flights';
import { toLanding } from '@/features/missions/rules/ends';
import { noteEdits } from '@/features/missions/rules/flights/flightEdits';
import { hasLanded } from '@/features/missions/rules/flights/flightStatus';
import { findMeant } from '@/features/missions/rules/flights/sortieTwins';
import { nowToTheSecond } from '@/features/missions/rules/instants';
import { calculateFinalFormResponses } from '@/features/missions/rules/missionData';
import type { Sortie, SortieMetaData } from '@/features/missions/types';
import { completeInsuranceSetup } from '../actions';
import { DeviceLogType, DurationSource, type SortieDetails, SortieStatus } from '../types';

type Creator = ((...args: never[]) => { type: string; payload: unknown }) & { type: string };
type Update = (payload: never, sortie: Sortie) => Partial<Sortie>;

const table = new Map<string, Update>();
const on = <C extends Creator>(
  creator: C,
  update: (payload: ReturnType<C>['payload'], sortie: Sortie) => Partial<Sortie>,
) => table.set(creator.type, update);

on(flights.updateSortieBasicConfiguration, () => ({ dirty: true }));
on(flights.updateSortiePilotId, ({ pilotId, unlistedPilotId }) => ({ pilotId, unlistedPilotId, dirty: true }));
on(flights.updateSortieUnlistedPilot, ({ unlistedPilot }) => ({
  pilotId: null,
  unlistedPilotId: unlistedPilot.id,
  dirty: true,
}));
on(flights.updateSortieCraftId, ({ craftId, unlistedRpaId }) => ({ craftId, unlistedRpaId, dirty: true }));
on(flights.updateSortieUnlistedRPA, ({ unlistedRPA }) => ({
  craftId: null,
  unlistedRpaId: unlistedRPA.id,
  dirty: true,
}));
on(flights.updateSortieBatterySetId, ({ batterySetId, unlistedBatterySetId }) => ({
  batterySetId,
  unlistedBatterySetId,
  dirty: true,
}));
on(flights.updateSortieUnlistedBatterySet, ({ unlistedBatterySet }) => ({
  batterySetId: null,
  unlistedBatterySetId: unlistedBatterySet.id,
  dirty: true,
}));
on(flights.updateSortieEquipmentId, ({ equipments }) => ({ equipmentIds: equipments, dirty: true }));
on(flights.updateSortieUnlistedEquipmentId, ({ unlistedEquipments }) => ({
  unlistedEquipmentIds: unlistedEquipments,
  dirty: true,
}));
on(flights.updateSortiePolicyId, ({ policyId }) => ({ policyId, dirty: true }));
on(flights.startSortie, ({ sortie }) => ({
  ...sortie,
  status: SortieStatus.STARTED,
  startTime: nowToTheSecond(),
  dirty: true,
  takeOff: 'unsent',
}));
// The last flight may have landed already: another device may have ended it, or the office may have added it.
on(flights.endSortie, ({ endTime }, sortie) =>
  hasLanded(sortie) ? {} : { status: SortieStatus.COMPLETED, endTime: toLanding(sortie, endTime), dirty: true },
);

on(completeInsuranceSetup, ({ policyId }) => ({ policyId, dirty: true }));
on(flights.abortSortie, ({ sortie }) => ({
  ...sortie,
  status: SortieStatus.ABORTED,
  endTime: toLanding(sortie, nowToTheSecond()),
  dirty: true,
}));
on(flights.updateFlightIssues, ({ flightNoteProperties: { flightIssueStatus, interruptions, notes } }) => ({
  flightIssueStatus,
  interruptions,
  notes,
  dirty: true,
}));

// Answers and positions do not mark the flight as `dirty`: no merge drops them, and the mission's mark sends them.
on(flights.completeFlightDocumentation, ({ step, formResponses }, sortie) => ({
  formResponses: {
    ...sortie.formResponses,
    [step]: calculateFinalFormResponses(sortie.formResponses?.[step], formResponses),
  },
}));
on(flights.updateRegularSortieTimePlace, ({ sortieMetaData: sample, deviceUniqueId }, { metaData }) => {
  const first: SortieMetaData = {
    deviceIdentifier: deviceUniqueId,
    deviceLogType: DeviceLogType.ORVANE,
    sortieUserTimePlaces: [sample],
  };
  if (!metaData) return { metaData: [first] };
  return {
    metaData: metaData.map((entry, i) =>
      i === 0 ? { ...entry, sortieUserTimePlaces: [...(entry.sortieUserTimePlaces ?? []), sample] } : entry,
    ),
  };
});

/** Applies an action to a flight. Returns the same object if the action does not concern flights. */
export const sortieReducer = (sortie: Sortie, action: UnknownAction): Sortie => {
  const update = table.get(action.type);
  return update ? { ...sortie, ...update(action.payload as never, sortie) } : sortie;
};

const DETAILS: { [D in keyof SortieDetails]?: (details: SortieDetails) => Partial<Sortie> } = {
  duration: ({ duration = 0 }) => ({ manualDuration: Math.floor(duration), durationSource: DurationSource.MANUAL }),
  startTime: ({ startTime }) => ({ manualStartTime: startTime }),
  pilotId: ({ pilotId = null }) => ({ pilotId }),
  craftId: ({ craftId = null }) => ({ craftId }),
  batterySetId: ({ batterySetId = null }) => ({ batterySetId }),
  notes: ({ notes }) => ({ notes }),
  equipmentIds: ({ equipmentIds = [] }) => ({ equipmentIds }),
  unlistedEquipmentIds: ({ unlistedEquipmentIds = [] }) => ({ unlistedEquipmentIds }),
  unlistedPilot: ({ unlistedPilot }) => ({ unlistedPilotId: unlistedPilot?.id || null }),
  unlistedRpa: ({ unlistedRpa }) => ({ unlistedRpaId: unlistedRpa?.id || null }),
  unlistedBatterySet: ({ unlistedBatterySet }) => ({ unlistedBatterySetId: unlistedBatterySet?.id || null }),
};

const amend = (sortie: Sortie, details: SortieDetails): Sortie => {
  const given = (Object.keys(details) as (keyof SortieDetails)[]).filter((name) => details[name] !== undefined);
  return Object.assign({ ...sortie }, ...given.map((name) => DETAILS[name]?.(details)), { dirty: true });
};

/** Changes the details of the first flight with this number. */
export const updateSpecificSortie = (
  sorties: Sortie[],
  { payload: { number, details } }: ReturnType<typeof flights.updateSortieDetails>,
): Sortie[] => {
  const meant = sorties.find((sortie) => sortie.number === number);
  return meant
    ? sorties.map((sortie) => (sortie === meant ? noteEdits(sortie, amend(sortie, details)) : sortie))
    : sorties;
};

/**
 * Applies an action to the flight that it names, otherwise to the current one, which is the last. If others have
 * removed the named flight, the action applies to the last one only if that has not taken off yet.
 */
export const updateCurrentSortie = (sorties: Sortie[], action: UnknownAction): Sortie[] => {
  if (flights.updateSortieDetails.match(action)) return updateSpecificSortie(sorties, action);
  const isWritten = flights.completeFlightDocumentation.match(action) || flights.updateFlightIssues.match(action);
  const opened = isWritten ? action.payload.flight : undefined;
  const meant = opened ? findMeant(sorties, opened) : sorties.at(-1);
  const next = meant && sortieReducer(meant, action);
  return next && next !== meant
    ? sorties.map((sortie) => (sortie === meant ? noteEdits(sortie, next) : sortie))
    : sorties;
};
