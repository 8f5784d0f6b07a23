import { createAction } from '@reduxjs/toolkit';
import type { FormResponse } from '@/features/documentation/types';
import type { OpenedFlight } from '@/features/missions/rules/flights/sortieTwins';
import type { MissionId, Sortie, SortieUserTimePlace } from '@/features/missions/types';
import type { WorkflowStep } from '@/features/missionWorkflow/types';
import type {
  FlightNoteProperties,
  SortieDetails,
  UnlistedBatterySet,
  UnlistedEquipment,
  UnlistedPilot,
  UnlistedRpa,
} from '@/features/sortie/types';

// Most of these actions change the mission's current flight, which is the last in its list. Screens that stay open for
// longer also pass the `flight` that they were opened for, as another device may have started the next one.

export const newSortie = createAction(
  'new_sortie',
  (
    missionId: MissionId,
    pilotId: number | null,
    craftId: number | null,
    batterySetId: number | null,
    deviceUniqueId: string,
  ) => ({ payload: { missionId, pilotId, craftId, batterySetId, deviceUniqueId } }),
);
export const storeSortie = createAction(
  'store_sortie',
  (missionId: MissionId, sortie: Sortie, formResponses: FormResponse[]) => ({
    payload: { missionId, sortie, formResponses },
  }),
);
export const startSortie = createAction(
  'start_sortie',
  (missionId: MissionId, sortie: Sortie, formResponses: FormResponse[]) => ({
    payload: { missionId, sortie, formResponses },
  }),
);
export const endSortie = createAction('end_sortie', (missionId: MissionId, sortie: Sortie, endTime: string) => ({
  payload: { missionId, sortie, endTime },
}));
export const abortSortie = createAction('abort_sortie', (missionId: MissionId, sortie: Sortie) => ({
  payload: { missionId, sortie },
}));
export const skipSortie = createAction('skip_sortie', (missionId: MissionId, sortie: Sortie) => ({
  payload: { missionId, sortie },
}));
export const addMissingSortie = createAction(
  'add_missing_sortie',
  (missionId: MissionId, number: number, deviceUniqueId: string, details: SortieDetails) => ({
    payload: { missionId, number, deviceUniqueId, details },
  }),
);
export const updateSortieDetails = createAction(
  'update_sortie_details',
  (missionId: MissionId, number: number, details: SortieDetails) => ({ payload: { missionId, number, details } }),
);

// ---- configuration

/** Completes the set-up. Without any checklists (`checklistQuantity`), the flight can start at once. */
export const updateSortieBasicConfiguration = createAction(
  'update_sortie_basic_configuration',
  (missionId: MissionId, checklistQuantity?: number) => ({ payload: { missionId, checklistQuantity } }),
);

/** A number (0 included) is the id of a listed entry, a text that of an unlisted one. */
type EntryId = number | string | null;
const listedId = (id: EntryId) => (typeof id === 'number' ? id : null);
const unlistedId = (id: EntryId) => (typeof id === 'number' ? null : id);

export const updateSortiePilotId = createAction('update_sortie_pilot_id', (missionId: MissionId, id: EntryId) => ({
  payload: { missionId, pilotId: listedId(id), unlistedPilotId: unlistedId(id) },
}));
export const updateSortieCraftId = createAction('update_sortie_craft_id', (missionId: MissionId, id: EntryId) => ({
  payload: { missionId, craftId: listedId(id), unlistedRpaId: unlistedId(id) },
}));
export const updateSortieBatterySetId = createAction(
  'update_sortie_battery_set_id',
  (missionId: MissionId, id: EntryId) => ({
    payload: { missionId, batterySetId: listedId(id), unlistedBatterySetId: unlistedId(id) },
  }),
);
export const updateSortieEquipmentId = createAction(
  'update_sortie_equipment_id',
  (missionId: MissionId, equipments: number[]) => ({ payload: { missionId, equipments } }),
);
export const updateSortieUnlistedEquipmentId = createAction(
  'update_sortie_unlisted_equipment_id',
  (missionId: MissionId, unlistedEquipments: string[]) => ({ payload: { missionId, unlistedEquipments } }),
);
export const updateSortiePolicyId = createAction(
  'update_sortie_policy_id',
  (missionId: MissionId, policyId?: number | string) => ({ payload: { missionId, policyId } }),
);

// Entries typed in on the device: added to the mission's lists and, except for equipment, chosen for the flight.

export const updateSortieUnlistedPilot = createAction(
  'update_sortie_unlisted_pilot',
  (missionId: MissionId, unlistedPilot: UnlistedPilot) => ({ payload: { missionId, unlistedPilot } }),
);
export const updateSortieUnlistedRPA = createAction(
  'update_sortie_unlisted_rpa',
  (missionId: MissionId, unlistedRPA: UnlistedRpa) => ({ payload: { missionId, unlistedRPA } }),
);
export const updateSortieUnlistedBatterySet = createAction(
  'update_sortie_unlisted_battery_set',
  (missionId: MissionId, unlistedBatterySet: UnlistedBatterySet) => ({ payload: { missionId, unlistedBatterySet } }),
);
export const updateSortieUnlistedEquipment = createAction(
  'update_sortie_unlisted_equipment',
  (missionId: MissionId, unlistedEquipment: UnlistedEquipment) => ({ payload: { missionId, unlistedEquipment } }),
);

// ---- records of the flight

export const completeFlightDocumentation = createAction(
  'complete_sortie_documentation',
  (step: WorkflowStep, missionId: MissionId, formResponses: FormResponse[], flight?: OpenedFlight) => ({
    payload: { step, missionId, formResponses, flight },
  }),
);
export const clearSortieResponses = createAction('clear_sortie_responses', (missionId: MissionId) => ({
  payload: { missionId },
}));
export const updateFlightIssues = createAction(
  'update_flight_issues',
  (missionId: MissionId, flightNoteProperties: FlightNoteProperties, flight?: OpenedFlight) => ({
    payload: { missionId, flightNoteProperties, flight },
  }),
);
export const updateRegularSortieTimePlace = createAction(
  'update_regular_sortie_time_place',
  (missionId: MissionId, sortieMetaData: SortieUserTimePlace, deviceUniqueId: string) => ({
    payload: { missionId, sortieMetaData, deviceUniqueId },
  }),
);
export const postSingleSortieData = createAction('post_single_sortie_data', (missionId: MissionId) => ({
  payload: { missionId },
}));
