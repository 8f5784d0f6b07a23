import { createReducer } from '@reduxjs/toolkit';
import { logoutUser, userChanged } from '@/features/login/actions';
import { updateOfflineMission, updatePostedOfflineMissionCandidate } from '@/features/offlineMode/actions';
import { resetCurrentPlanningMissionId, startLoadingDraftForPlanning } from '@/features/planMission/actions/draft';
import { isMissionDeletion, toDeletedId } from '../actions/deletions';
import { selectMission, showMissionDetails } from '../actions/list';
import { initialMissionSelectionState } from '../types';

export const missionSelectionReducer = createReducer(initialMissionSelectionState, (on) =>
  on
    .addCase(selectMission, (state, { payload }) => {
      state.currentMissionId = payload.missionId;
    })
    .addCase(showMissionDetails, (state, { payload }) => {
      state.currentMissionId = payload.missionId;
    })
    .addCase(startLoadingDraftForPlanning, (state, { payload }) => {
      state.currentMissionId = payload.missionId;
    })
    .addCase(updateOfflineMission, (state, { payload }) => {
      state.currentMissionId = payload.offlineMission.unsavedMissionId;
    })
    .addCase(updatePostedOfflineMissionCandidate, (state, { payload }) => {
      // The mission is posted in the background, and the user may have opened another one in the meantime.
      if (state.currentMissionId === payload.unsavedMissionId) state.currentMissionId = payload.postedOfflineMission.id;
    })
    .addCase(resetCurrentPlanningMissionId, () => initialMissionSelectionState)
    .addCase(logoutUser, () => initialMissionSelectionState)
    .addCase(userChanged, () => initialMissionSelectionState)
    .addMatcher(isMissionDeletion, (state, { payload }) => {
      if (state.currentMissionId === toDeletedId(payload)) state.currentMissionId = null;
    }),
);
