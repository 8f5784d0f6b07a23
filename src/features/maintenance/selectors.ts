import { createSelector } from '@reduxjs/toolkit';
import { uniqBy } from 'es-toolkit';
import { getCraftById } from '@/features/missions/rules/lookups';
import { hasSentEnd } from '@/features/missions/rules/merge/unsent';
import {
  getCurrentMissionCrafts,
  getCurrentMissionMaintenanceLogs,
  getCurrentMissionRpaMaintenance,
} from '@/features/missions/selectors/currentMission';
import {
  getCurrentMissionResultsServiceabilitySignoff,
  getCurrentMissionSorties,
} from '@/features/missions/selectors/currentResult';
import { getMissionResultList } from '@/features/missions/selectors/results';
import { getCurrentMissionId } from '@/features/missions/selectors/selection';
import { knownCrafts } from '@/features/sortie/rules/choices';
import { getFlightResources } from '@/features/sortie/selectors/resources';
import { getInFieldMaintenanceState, type RootState } from '@/store/rootState';
import { listMaintenanceEntries } from './rules/entries';
import { toRpaSchematic } from './rules/schematic';
import { isDefect, listFlownRpas, signedRpa } from './rules/signoff';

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

/** The components and tasks that can be chosen for the RPA of the activity being filled in. */
export const getCurrentInFieldMaintenanceSchematic = createSelector(
  [getCurrentInFieldMaintenanceResourceId, getCurrentMissionCrafts, getCurrentMissionRpaMaintenance],
  toRpaSchematic,
);

/**
 * The RPAs of the open mission, each with the server's maintenance logs, followed by the records that have not been
 * sent.
 */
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

/** The RPAs to sign off at the end of the open mission: those that were flown, and those that already have a sign-off. */
export const getRpasToSignOff = createSelector(
  [getCurrentMissionSorties, getCurrentMissionResultsServiceabilitySignoff, getFlightResources],
  (sorties, signoffs, resources) =>
    listFlownRpas(
      [...(sorties ?? []), ...signoffs.map(({ rpaId, ...ids }) => ({ ...ids, craftId: rpaId }))],
      knownCrafts(resources),
      resources.unlistedRpas,
    ),
);

/** The open mission's sign-offs, and the defects reported in other missions that the server does not know yet. */
export const getKnownSignoffs = createSelector(
  [getCurrentMissionResultsServiceabilitySignoff, getMissionResultList],
  (signoffs, results) => {
    const unsent = results
      .filter((result) => !hasSentEnd(result))
      .flatMap((result) => result.serviceabilitySignoff ?? []);
    return uniqBy([...signoffs, ...unsent.filter(isDefect)], signedRpa);
  },
);
