import { createReducer } from '@reduxjs/toolkit';
import { logoutUser, userChanged } from '@/features/login/actions';
import { followMove } from '@/features/missions/rules/moves';
import { updatePostedOfflineMissionCandidate } from '@/features/offlineMode/actions';
import { addInsurancePhoto, deleteInsurancePhoto, showInsuranceSetup } from './actions';
import { initialInsuranceState } from './types';

export const insuranceReducer = createReducer(initialInsuranceState, (on) =>
  on
    .addCase(showInsuranceSetup, (_, { payload }) => ({ ...payload, photos: [] }))
    .addCase(addInsurancePhoto, (state, { payload }) => {
      state.photos.push(payload.photo);
    })
    .addCase(deleteInsurancePhoto, (state, { payload }) => {
      state.photos = state.photos.filter(({ uri }) => uri !== payload.uri);
    })
    .addCase(updatePostedOfflineMissionCandidate, (state, { payload: move }) => followMove(state, move))
    .addCase(logoutUser, () => initialInsuranceState)
    .addCase(userChanged, () => initialInsuranceState),
);
