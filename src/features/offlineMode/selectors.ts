import { createSelector } from '@reduxjs/toolkit';
import { isServerRegisteredId } from '@/core/ids';
import { EMPTY_LIST } from '@/core/selecting';
import { getSelectedOrg } from '@/features/missions/selectors/list';
import type { SelectedOrganisation } from '@/features/organisations/types';
import { getOfflineModeState, type RootState } from '@/store/rootState';
import { isOrgOfflineMissionPlanningReady } from './rules/isOrgOfflineMissionPlanningReady';

export const getOfflineMissionPlanningDetailsList = (state: RootState) =>
  getOfflineModeState(state).offlineMissionPlanningDetailsList;
export const getSelectedOfflineMissionWorkflowId = (state: RootState) =>
  getOfflineModeState(state).selectedOfflineMissionWorkflowId;

export const getOrgOfflineMissionPlanningDetails = (state: RootState, orgId?: SelectedOrganisation) =>
  getOfflineMissionPlanningDetailsList(state).find(({ organisationId }) => organisationId === orgId);

export const getOrgOfflineMissionPlanningReady = (state: RootState, orgId?: SelectedOrganisation) =>
  isOrgOfflineMissionPlanningReady(getOrgOfflineMissionPlanningDetails(state, orgId));

/** In any organisation. */
export const getHasUnpostedOfflineMission = createSelector([getOfflineMissionPlanningDetailsList], (list) =>
  list.some(({ offlineMissionCandidates }) =>
    offlineMissionCandidates.some(({ missionId }) => !isServerRegisteredId(missionId)),
  ),
);

// ---- of the selected organisation

export const getCurrentOrgOfflineMissionPlanningDetails = (state: RootState) =>
  getOrgOfflineMissionPlanningDetails(state, getSelectedOrg(state));
export const getCurrentOrgOfflineMissionPlanningReady = (state: RootState) =>
  isOrgOfflineMissionPlanningReady(getCurrentOrgOfflineMissionPlanningDetails(state));

export const getOfflineWorkflowDocumentations = (state: RootState) =>
  getCurrentOrgOfflineMissionPlanningDetails(state)?.workflowDocumentations ?? EMPTY_LIST;
export const getOrgOfflineBatterySets = (state: RootState) =>
  getCurrentOrgOfflineMissionPlanningDetails(state)?.organisationBatterySets ?? EMPTY_LIST;
export const getOfflineMissionCandidates = (state: RootState) =>
  getCurrentOrgOfflineMissionPlanningDetails(state)?.offlineMissionCandidates ?? EMPTY_LIST;

export const getPendingOfflineMissionCandidates = createSelector([getOfflineMissionCandidates], (candidates) =>
  candidates.filter(({ missionId }) => !isServerRegisteredId(missionId)),
);
export const getPostedOfflineMissionCandidates = createSelector([getOfflineMissionCandidates], (candidates) =>
  candidates.filter(({ missionId }) => isServerRegisteredId(missionId)),
);
