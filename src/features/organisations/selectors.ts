import { createSelector } from '@reduxjs/toolkit';
import { EMPTY_LIST } from '@/core/selecting';
import { getSelectedOrg } from '@/features/missions/selectors/list';
import { getOrgDetailsState, type RootState } from '@/store/rootState';

export const getOrgMissionPlanningDetailsList = (state: RootState) =>
  getOrgDetailsState(state).orgMissionPlanningDetailsList;

export const getCurrentOrgMissionPlanningDetails = createSelector(
  [getOrgMissionPlanningDetailsList, getSelectedOrg],
  (list, selected) => list.find(({ organisationId }) => organisationId === selected),
);

export const getOrgBatterySets = (state: RootState) =>
  getCurrentOrgMissionPlanningDetails(state)?.organisationBatterySets ?? EMPTY_LIST;
export const getOrgWorkgroups = (state: RootState) =>
  getCurrentOrgMissionPlanningDetails(state)?.workgroups ?? EMPTY_LIST;
export const getOrgProjectList = (state: RootState) =>
  getCurrentOrgMissionPlanningDetails(state)?.projectList ?? EMPTY_LIST;
export const getOrgObjectiveTypeList = (state: RootState) =>
  getCurrentOrgMissionPlanningDetails(state)?.objectiveTypeList ?? EMPTY_LIST;
