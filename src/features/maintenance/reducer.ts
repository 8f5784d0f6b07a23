import { createReducer } from '@reduxjs/toolkit';
import { isEqual, pick, remove } from 'es-toolkit';
import { updateFlightLogOnBackup } from '@/features/flightLogs/actions';
import { logoutUser, userChanged } from '@/features/login/actions';
import { isMissionDeletion, toDeletedId } from '@/features/missions/actions/deletions';
import type { MissionId } from '@/features/missions/types';
import { updatePostedOfflineMissionCandidate } from '@/features/offlineMode/actions';
import * as actions from './actions';
import { updateTaskTypeId } from './rules/tasks';
import { type CurrentInFieldMaintenance, type InFieldMaintenanceState, initialInFieldMaintenanceState } from './types';

const SUBJECT = ['missionId', 'resourceId', 'resourceCategory'] as const;

const begin = (state: InFieldMaintenanceState, subject: Pick<CurrentInFieldMaintenance, (typeof SUBJECT)[number]>) => {
  state.currentInFieldMaintenance = { ...subject, componentId: null, tasks: [] };
};

const entriesOf = ({ currentInFieldMaintenance }: InFieldMaintenanceState, id: number) =>
  currentInFieldMaintenance?.tasks.filter(({ componentId }) => componentId === id) ?? [];

/** Moves the unsent records to another mission. Those that the server has accepted stay with the old one. */
const moveUnsent = (state: InFieldMaintenanceState, from: MissionId, to: MissionId) => {
  const waiting = state.inFieldMaintenanceActivities.filter(({ dirty }) => dirty);
  for (const record of [...waiting, state.currentInFieldMaintenance])
    if (record?.missionId === from) record.missionId = to;
};

export const inFieldMaintenanceReducer = createReducer(initialInFieldMaintenanceState, (on) =>
  on
    // ---- the activity being filled
    .addCase(actions.initInFieldMaintenanceActivity, (state, { payload }) => begin(state, payload))
    .addCase(actions.changeInFieldMaintenanceActivity, (state, { payload }) => {
      const activity = state.currentInFieldMaintenance;
      if (!activity || !isEqual(pick(activity, SUBJECT), payload)) begin(state, payload);
    })
    .addCase(actions.initCurrentInFieldMaintenanceTasks, ({ currentInFieldMaintenance: activity }, { payload }) => {
      if (!activity) return;
      activity.componentId = null;
      if (activity.tasks.length > 0) return;
      activity.tasks = payload.selectedResourceComponents.map(({ id }) => ({
        componentId: id,
        notes: '',
        taskTypeId: null,
      }));
    })
    .addCase(actions.updateCurrentInFieldMaintenanceTasks, (state, { payload }) => {
      const { componentId, taskTypeId } = payload.maintenanceActivities;
      for (const entry of entriesOf(state, componentId))
        entry.taskTypeId = updateTaskTypeId(entry.taskTypeId, taskTypeId);
    })
    .addCase(actions.updateCurrentInFieldMaintenanceNotes, (state, { payload }) => {
      for (const entry of entriesOf(state, payload.componentId)) entry.notes = payload.notes;
    })
    .addCase(actions.updateCurrentInFieldMaintenanceComponentId, (state, { payload }) => {
      if (state.currentInFieldMaintenance) state.currentInFieldMaintenance.componentId = payload.componentId;
    })

    // ---- the stored records
    .addCase(actions.addInFieldMaintenance, (state, { payload }) => {
      state.inFieldMaintenanceActivities.push(payload.currentInFieldMaintenance);
    })
    .addCase(actions.postSingleInFieldMaintenanceSuccess, (state, { payload }) => {
      const sent = state.inFieldMaintenanceActivities.find(({ requestTime }) => requestTime === payload.requestTime);
      // While the record was being sent to this mission, it may have been moved to a backup. It belongs to the mission
      // that received it.
      if (sent) Object.assign(sent, { dirty: false, missionId: payload.missionId });
    })
    .addCase(actions.postSingleInFieldMaintenanceFailed, (state, { payload }) => {
      state.lastError = payload.err;
    })

    // ---- their missions and their user
    .addCase(updatePostedOfflineMissionCandidate, (state, { payload }) =>
      moveUnsent(state, payload.unsavedMissionId, payload.postedOfflineMission.id),
    )
    .addCase(updateFlightLogOnBackup, (state, { payload }) => moveUnsent(state, payload.originalMissionId, payload.id))
    .addCase(logoutUser, () => initialInFieldMaintenanceState)
    .addCase(userChanged, () => initialInFieldMaintenanceState)
    .addMatcher(isMissionDeletion, (state, { payload }) => {
      const id = toDeletedId(payload);
      remove(state.inFieldMaintenanceActivities, ({ missionId }) => missionId === id);
      if (state.currentInFieldMaintenance?.missionId === id) state.currentInFieldMaintenance = null;
    }),
);
