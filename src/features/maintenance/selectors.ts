import { createSelector } from '@reduxjs/toolkit';
import { getCraftById } from '@/features/missions/rules/lookups';
import {
  getCurrentMissionCrafts,
  getCurrentMissionMaintenanceLogs,
  getCurrentMissionRpaMaintenance,
} from '@/features/missions/selectors/currentMission';
import { getCurrentMissionSorties } from '@/features/missions/selectors/currentResult';
import { getCurrentMissionId } from '@/features/missions/selectors/selection';
import { knownCrafts } from '@/features/sortie/rules/choices';
import { getFlightResources } from '@/features/sortie/selectors/resources';
import { getInFieldMaintenanceState, type RootState } from '@/store/rootState';
import { listMaintenanceEntries } from './rules/entries';
import { toRpaSchematic } from './rules/schematic';
import { listFlownRpas } from './rules/signoff';

export const getInFieldMaintenanceActivities = (state: RootState) =>
  getInFieldMaintenanceState(state).inFieldMaintenanceActivities;

export const getPendingInFieldMaintenanceActivities = createSelector([getInFieldMaintenanceActivities], (activities) =>
  activities.filter(({ dirty }) => dirty),
);

export const getCurrentInFieldMaintenance = (state: RootState) =>
  getInFieldMaintenanceState(state).currentInFieldMaintenance;
export const getCurrentInFieldMaintenanceResourceId = (state: RootState) =>
  getCurrentInFieldMaintenance(state)?.resourceId;
export const getCurrentInFieldMaintenanceActivityComponentId = (state: RootState) =>
  getCurrentInFieldMaintenance(state)?.componentId;
export const getCurrentInFieldMaintenanceTasks = (state: RootState) => getCurrentInFieldMaintenance(state)?.tasks;
export const getCurrentInFieldMaintenanceCraft = (state: RootState) =>
  getCraftById(getCurrentInFieldMaintenanceResourceId(state), getCurrentMissionCrafts(state));

/** What can be done to the RPA of the activity being filled. */
export const getCurrentInFieldMaintenanceSchematic = createSelector(
  [getCurrentInFieldMaintenanceResourceId, getCurrentMissionCrafts, getCurrentMissionRpaMaintenance],
  toRpaSchematic,
);

/** The RPAs of the open mission, each with the server's logs and then what waits on the device. */
export const getMaintenanceByRpa = createSelector(
  [
    getCurrentMissionId,
    getCurrentMissionCrafts,
    getCurrentMissionRpaMaintenance,
    getCurrentMissionMaintenanceLogs,
    getPendingInFieldMaintenanceActivities,
  ],
  (missionId, crafts, rpaTypeMaintenance, logs, pending) => {
    const waiting = pending.filter((record) => record.missionId === missionId);
    return (crafts ?? []).map(({ id, nickname }) => ({
      id,
      nickname,
      entries: listMaintenanceEntries(id, logs, waiting, toRpaSchematic(id, crafts, rpaTypeMaintenance)),
    }));
  },
);

/** What the crew has to sign off at the end of the open mission. */
export const getFlownRpas = createSelector([getCurrentMissionSorties, getFlightResources], (sorties, resources) =>
  listFlownRpas(sorties ?? [], knownCrafts(resources), resources.unlistedRpas),
);
