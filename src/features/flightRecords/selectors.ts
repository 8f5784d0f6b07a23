import { EMPTY_LIST } from '@/core/selecting';
import { getFlightRecordsAmendmentState as getBuffer, type RootState } from '@/store/rootState';

export const getManualDurationBuffer = (state: RootState) => getBuffer(state).manualDuration;
export const getPilotIdBuffer = (state: RootState) => getBuffer(state).pilotId;
export const getRpaIdBuffer = (state: RootState) => getBuffer(state).rpaId;
export const getBatterySetIdBuffer = (state: RootState) => getBuffer(state).batterySetId;
export const getEquipmentsBuffer = (state: RootState) => getBuffer(state).equipmentIds ?? EMPTY_LIST;
export const getFlightNoteBuffer = (state: RootState) => getBuffer(state).flightNote;
export const getUnlistedPilotBuffer = (state: RootState) => getBuffer(state).unlistedPilot;
export const getUnlistedRpaBuffer = (state: RootState) => getBuffer(state).unlistedRpa;
export const getUnlistedBatterySetBuffer = (state: RootState) => getBuffer(state).unlistedBatterySet;
export const getUnlistedEquipmentsBuffer = (state: RootState) => getBuffer(state).unlistedEquipments ?? EMPTY_LIST;
export const getUnlistedEquipmentIdsBuffer = (state: RootState) => getBuffer(state).unlistedEquipmentIds;
export const getInputTextBuffer = (state: RootState) => getBuffer(state).inputTextBuffer;
