import { createSelector } from '@reduxjs/toolkit';
import { getInFieldMaintenanceState, type RootState } from '@/store/rootState';

export const getInFieldMaintenanceActivities = (state: RootState) =>
  getInFieldMaintenanceState(state).inFieldMaintenanceActivities;

export const getPendingInFieldMaintenanceActivities = createSelector([getInFieldMaintenanceActivities], (activities) =>
  activities.filter(({ dirty }) => dirty),
);
