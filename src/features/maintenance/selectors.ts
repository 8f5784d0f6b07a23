import { createSelector } from '@reduxjs/toolkit';
import { getCurrentMissionAllCrafts } from '@/features/missions/selectors/currentMission';
import {
  getCurrentMissionResultsUnlistedRpas,
  getCurrentMissionSorties,
} from '@/features/missions/selectors/currentResult';
import { getInFieldMaintenanceState, type RootState } from '@/store/rootState';
import { listFlownRpas } from './rules/signoff';

export const getInFieldMaintenanceActivities = (state: RootState) =>
  getInFieldMaintenanceState(state).inFieldMaintenanceActivities;

export const getPendingInFieldMaintenanceActivities = createSelector([getInFieldMaintenanceActivities], (activities) =>
  activities.filter(({ dirty }) => dirty),
);

/** What the crew has to sign off at the end of the open mission. */
export const getFlownRpas = createSelector(
  [getCurrentMissionSorties, getCurrentMissionAllCrafts, getCurrentMissionResultsUnlistedRpas],
  (sorties, crafts, unlistedRpas) => listFlownRpas(sorties ?? [], crafts ?? [], unlistedRpas ?? []),
);
