import { createReducer } from '@reduxjs/toolkit';
import { checkDeviceConnection } from '@/features/device/actions';
import { logoutUser, userChanged } from '@/features/login/actions';
import {
  startLoadingDraftForPlanning,
  updateLoadingDraftForPlanningStatus,
} from '@/features/planMission/actions/draft';
import { navToNewMissionView } from '@/features/planMission/actions/navigation';
import {
  clearMissionPlanningError,
  fetchMissionPlanningDetails,
  getMissionPlanningDetailsFailed,
  getMissionPlanningDetailsSuccess,
  setMissionPlanningOrgStatus,
  setMissionPlanningOrgStatuses,
  updateMissionPlanningError,
  updateMissionPlanningLoading,
} from '@/features/planMission/actions/organisation';
import {
  createNewMission,
  createNewMissionFailed,
  newMissionDraft,
  updateDraftMissionFlyingStatus,
  updateDraftMissionWorkflowStatus,
  updatePlanningMission,
  updateRemoveDraftStatus,
  updateSyncingInMissionPlanning,
} from '@/features/planMission/actions/saving';
import { removeOrgFromLoadingIds, setAsyncState, setOrgLoadingIds, updateApprovalSubmitStatus } from './actions';
import { applyOrgStatus, clearOfflineFailures, clearOrgError } from './rules/orgStatus';
import { type AsyncStateState, initialAsyncStateState, type PlanMissionStatus } from './types';

type Saving = { payload: { startMission?: boolean } };

export const asyncStateReducer = createReducer(initialAsyncStateState, (on) => {
  const setStatus = (state: AsyncStateState, change: Partial<PlanMissionStatus>) => {
    Object.assign(state.planMission.status, change);
  };
  const startSaving = (state: AsyncStateState, { payload }: Saving) =>
    setStatus(state, payload.startMission ? { saving: true } : { updating: true });
  const endSaving = (state: AsyncStateState) => setStatus(state, { saving: false, updating: false });

  on.addCase(setAsyncState, (state, { payload: { feature, operation, isActive } }) => {
    const flags = state as Record<string, Record<string, unknown>>;
    flags[feature] ??= {};
    flags[feature][operation] = isActive;
  })
    .addCase(setOrgLoadingIds, (state, { payload }) => {
      state.orgDetails.loadingOrgIds = payload.orgIds;
    })
    .addCase(removeOrgFromLoadingIds, (state, { payload }) => {
      const { loadingOrgIds } = state.orgDetails;
      if (loadingOrgIds.includes(payload.orgId))
        state.orgDetails.loadingOrgIds = loadingOrgIds.filter((id) => id !== payload.orgId);
    })
    .addCase(checkDeviceConnection, ({ planMission }, { payload }) => {
      if (payload.connection) planMission.orgStatus = clearOfflineFailures(planMission.orgStatus);
    })
    .addCase(fetchMissionPlanningDetails, (state) => setStatus(state, { loading: true, error: null }))
    .addCase(getMissionPlanningDetailsSuccess, (state) => setStatus(state, { loading: false, error: null }))
    .addCase(getMissionPlanningDetailsFailed, (state) => setStatus(state, { loading: false }))
    .addCase(setMissionPlanningOrgStatus, ({ planMission }, { payload }) => {
      planMission.orgStatus = applyOrgStatus(planMission.orgStatus, payload);
    })
    .addCase(setMissionPlanningOrgStatuses, ({ planMission }, { payload }) => {
      planMission.orgStatus = payload.statuses.reduce(applyOrgStatus, planMission.orgStatus);
    })
    .addCase(clearMissionPlanningError, (state, { payload: { orgId } }) => {
      if (typeof orgId === 'number') state.planMission.orgStatus = clearOrgError(state.planMission.orgStatus, orgId);
      else setStatus(state, { error: null });
    })
    .addCase(updateDraftMissionWorkflowStatus, (state, { payload }) => setStatus(state, { updating: payload.value }))
    .addCase(updateDraftMissionFlyingStatus, (state, { payload }) => setStatus(state, { saving: payload.value }))
    .addCase(createNewMission, startSaving)
    .addCase(updatePlanningMission, startSaving)
    .addCase(createNewMissionFailed, (state, { payload }) =>
      setStatus(state, { saving: false, updating: false, submittingApproval: false, error: payload.errorMessage }),
    )
    .addCase(navToNewMissionView, endSaving)
    .addCase(newMissionDraft, endSaving)
    .addCase(startLoadingDraftForPlanning, (state) => setStatus(state, { loadingDraft: true }))
    .addCase(updateLoadingDraftForPlanningStatus, (state, { payload }) =>
      setStatus(state, { loadingDraft: payload.value }),
    )
    .addCase(updateApprovalSubmitStatus, (state, { payload }) =>
      setStatus(state, { saving: false, submittingApproval: payload.value }),
    )
    .addCase(updateRemoveDraftStatus, (state, { payload }) => setStatus(state, { removing: payload.value }))
    .addCase(updateMissionPlanningLoading, (state, { payload }) =>
      setStatus(state, { loading: payload.missionPlanningLoading }),
    )
    .addCase(updateMissionPlanningError, (state, { payload }) =>
      setStatus(state, { error: payload.missionPlanningError }),
    )
    .addCase(updateSyncingInMissionPlanning, (state, { payload }) => setStatus(state, { syncing: payload.syncing }))
    .addCase(userChanged, (state) => {
      state.planMission.orgStatus = {};
    })
    .addCase(logoutUser, () => initialAsyncStateState);
});
