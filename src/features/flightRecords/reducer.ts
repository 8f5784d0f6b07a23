import { createReducer } from '@reduxjs/toolkit';
import { logoutUser, userChanged } from '@/features/login/actions';
import * as actions from './actions';
import { initialFlightRecordsAmendmentState } from './types';

export const flightRecordsAmendmentReducer = createReducer(initialFlightRecordsAmendmentState, (on) =>
  on
    .addCase(actions.loadAmendFlightDetails, (state, { payload: { flight, ...unlisted } }) => {
      state.pilotId = flight.pilotId ?? null;
      state.rpaId = flight.craftId ?? null;
      state.batterySetId = flight.batterySetId ?? null;
      state.flightNote = flight.notes ?? null;
      state.unlistedPilot = unlisted.unlistedPilot ?? null;
      state.unlistedRpa = unlisted.unlistedRpa ?? null;
      state.unlistedBatterySet = unlisted.unlistedBatterySet ?? null;
    })
    .addCase(actions.storeManualDurationBuffer, (state, { payload }) => {
      state.manualDuration = payload.duration;
    })
    .addCase(actions.storePilotBuffer, (state, { payload }) => {
      state.pilotId = payload.pilot;
    })
    .addCase(actions.storeRpaBuffer, (state, { payload }) => {
      state.rpaId = payload.rpa;
    })
    .addCase(actions.storeBatterySetBuffer, (state, { payload }) => {
      state.batterySetId = payload.batterySet;
    })
    .addCase(actions.storeFlightNoteBuffer, (state, { payload }) => {
      state.flightNote = payload.flightNote;
    })
    .addCase(actions.updateUnlistedPilotBuffer, (state, { payload }) => {
      state.unlistedPilot = payload.unlistedPilot;
      state.pilotId = null;
    })
    .addCase(actions.updateUnlistedRpaBuffer, (state, { payload }) => {
      state.unlistedRpa = payload.unlistedRpa;
      state.rpaId = null;
    })
    .addCase(actions.updateUnlistedBatterySetBuffer, (state, { payload }) => {
      state.unlistedBatterySet = payload.unlistedBatterySet;
      state.batterySetId = null;
    })
    .addCase(actions.updateUnlistedEquipmentBuffer, (state, { payload }) => {
      state.unlistedEquipments = [...(state.unlistedEquipments ?? []), payload.unlistedEquipment];
    })
    .addCase(actions.overwriteEquipmentIdsBuffer, (state, { payload }) => {
      state.equipmentIds = payload.equipmentIds;
    })
    .addCase(actions.overwriteUnlistedEquipmentIdsBuffer, (state, { payload }) => {
      state.unlistedEquipmentIds = payload.unlistedEquipmentIds ?? [];
    })
    .addCase(actions.updateInputTextBuffer, (state, { payload }) => {
      state.inputTextBuffer = payload.inputTextBuffer;
    })
    .addCase(actions.resetFlightRecordsBuffer, () => ({
      ...initialFlightRecordsAmendmentState,
      unlistedEquipments: [],
    }))
    .addCase(logoutUser, () => initialFlightRecordsAmendmentState)
    .addCase(userChanged, () => initialFlightRecordsAmendmentState),
);
