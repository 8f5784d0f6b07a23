import { createAction } from '@reduxjs/toolkit';
import type { Sortie } from '@/features/missions/types';
import type { UnlistedBatterySet, UnlistedEquipment, UnlistedPilot, UnlistedRpa } from '@/features/sortie/types';
import type { FlightDuration } from './types';

/** `name` is "New" to record a missing flight; otherwise it is the name of the card to show first. */
export const navToAmendFlightRecordsScreen = createAction(
  'nav_to_amend_flight_records_screen',
  (flight: Sortie, name?: string) => ({ payload: { flight, name } }),
);
export const loadAmendFlightDetails = createAction(
  'load_amend_flight_details',
  (
    flight: Sortie,
    unlistedPilot?: UnlistedPilot,
    unlistedRpa?: UnlistedRpa,
    unlistedBatterySet?: UnlistedBatterySet,
  ) => ({ payload: { flight, unlistedPilot, unlistedRpa, unlistedBatterySet } }),
);
export const storeManualDurationBuffer = createAction(
  'store_manual_duration_buffer',
  (duration: FlightDuration | null) => ({ payload: { duration } }),
);
export const storePilotBuffer = createAction('store_pilot_buffer', (pilot: number | null) => ({ payload: { pilot } }));
export const storeRpaBuffer = createAction('store_rpa_buffer', (rpa: number | null) => ({ payload: { rpa } }));
export const storeBatterySetBuffer = createAction('store_battery_set_buffer', (batterySet: number | null) => ({
  payload: { batterySet },
}));
export const storeFlightNoteBuffer = createAction('store_flight_note', (flightNote: string | null) => ({
  payload: { flightNote },
}));
export const updateUnlistedPilotBuffer = createAction(
  'update_unlisted_pilot_buffer',
  (unlistedPilot: UnlistedPilot | null) => ({ payload: { unlistedPilot } }),
);
export const updateUnlistedRpaBuffer = createAction(
  'update_unlisted_rpa_buffer',
  (unlistedRpa: UnlistedRpa | null) => ({ payload: { unlistedRpa } }),
);
export const updateUnlistedBatterySetBuffer = createAction(
  'update_unlisted_battery_set_buffer',
  (unlistedBatterySet: UnlistedBatterySet | null) => ({ payload: { unlistedBatterySet } }),
);
export const updateUnlistedEquipmentBuffer = createAction(
  'update_unlisted_equipment_buffer',
  (unlistedEquipment: UnlistedEquipment) => ({ payload: { unlistedEquipment } }),
);
export const resetFlightRecordsBuffer = createAction('reset_flight_records_buffer');
export const overwriteEquipmentIdsBuffer = createAction(
  'overwrite_equipment_ids_buffer',
  (equipmentIds: number[] | null) => ({ payload: { equipmentIds } }),
);
export const overwriteUnlistedEquipmentIdsBuffer = createAction(
  'overwrite_unlisted_equipment_ids_buffer',
  (unlistedEquipmentIds?: string[]) => ({ payload: { unlistedEquipmentIds } }),
);
export const updateInputTextBuffer = createAction('update_input_text_buffer', (inputTextBuffer: string) => ({
  payload: { inputTextBuffer },
}));
/** With the key "flightNote" the text becomes the flight's note; any other key discards it. */
export const saveInputTextBuffer = createAction('save_input_text_buffer', (key: string) => ({ payload: { key } }));

export const FlightRecordsAmendmentActions = {
  NAV_TO_AMEND_FLIGHT_RECORDS_SCREEN: navToAmendFlightRecordsScreen.type,
  LOAD_AMEND_FLIGHT_DETAILS: loadAmendFlightDetails.type,
  STORE_MANUAL_DURATION_BUFFER: storeManualDurationBuffer.type,
  STORE_PILOT_BUFFER: storePilotBuffer.type,
  STORE_RPA_BUFFER: storeRpaBuffer.type,
  STORE_BATTERY_SET_BUFFER: storeBatterySetBuffer.type,
  STORE_FLIGHT_NOTE_BUFFER: storeFlightNoteBuffer.type,
  UPDATE_UNLISTED_PILOT_BUFFER: updateUnlistedPilotBuffer.type,
  UPDATE_UNLISTED_RPA_BUFFER: updateUnlistedRpaBuffer.type,
  UPDATE_UNLISTED_BATTERY_SET_BUFFER: updateUnlistedBatterySetBuffer.type,
  UPDATE_UNLISTED_EQUIPMENT_BUFFER: updateUnlistedEquipmentBuffer.type,
  RESET_FLIGHT_RECORDS_BUFFER: resetFlightRecordsBuffer.type,
  OVERWRITE_EQUIPMENT_IDS_BUFFER: overwriteEquipmentIdsBuffer.type,
  OVERWRITE_UNLISTED_EQUIPMENT_IDS_BUFFER: overwriteUnlistedEquipmentIdsBuffer.type,
  UPDATE_INPUT_TEXT_BUFFER: updateInputTextBuffer.type,
  SAVE_INPUT_TEXT_BUFFER: saveInputTextBuffer.type,
} as const;
