import { createAction } from '@reduxjs/toolkit';
import type { MissionId } from '@/features/missions/types';
import type { InFieldMaintenance, MaintenanceLog, ResourceCategory, SchematicComponent } from './types';

/** Also opens the in-field maintenance screen. */
export const initInFieldMaintenanceActivity = createAction(
  'init_in_field_maintenance_activity',
  (missionId: MissionId, resourceId: number | null, resourceCategory: ResourceCategory) => ({
    payload: { missionId, resourceId, resourceCategory },
  }),
);

export const changeInFieldMaintenanceActivity = createAction(
  'change_in_field_maintenance_activity',
  (missionId: MissionId, resourceId: number | null, resourceCategory: ResourceCategory) => ({
    payload: { missionId, resourceId, resourceCategory },
  }),
);

export const initCurrentInFieldMaintenanceTasks = createAction(
  'init_current_in_field_maintenance_tasks',
  (selectedResourceComponents: SchematicComponent[]) => ({ payload: { selectedResourceComponents } }),
);

export const updateCurrentInFieldMaintenanceTasks = createAction(
  'update_current_in_field_maintenance_tasks',
  (maintenanceActivities: { componentId: number; taskTypeId: number }) => ({ payload: { maintenanceActivities } }),
);

export const updateCurrentInFieldMaintenanceNotes = createAction(
  'update_current_in_field_maintenance_notes',
  (componentId: number, notes: string) => ({ payload: { componentId, notes } }),
);

export const updateCurrentInFieldMaintenanceComponentId = createAction(
  'update_current_in_field_maintenance_component_id',
  (componentId: number | null) => ({ payload: { componentId } }),
);

export const addInFieldMaintenance = createAction(
  'add_in_field_maintenance',
  (currentInFieldMaintenance: InFieldMaintenance) => ({ payload: { currentInFieldMaintenance } }),
);

export const storeInFieldMaintenance = createAction(
  'store_in_field_maintenance',
  (missionId: MissionId, serviceable: boolean) => ({ payload: { missionId, serviceable } }),
);

export const startPostSingleInFieldMaintenance = createAction('start_post_single_in_field_maintenance');

/** `requestTime` identifies the record that was sent. The server's response may contain it in another format. */
export const postSingleInFieldMaintenanceSuccess = createAction(
  'post_single_in_field_maintenance_success',
  (missionId: MissionId, response: MaintenanceLog, requestTime: string) => ({
    payload: { missionId, response, requestTime },
  }),
);

export const postSingleInFieldMaintenanceFailed = createAction(
  'post_single_in_field_maintenance_failed',
  (err: string) => ({ payload: { err } }),
);

export const MaintenanceActivityActions = {
  INIT_IN_FIELD_MAINTENANCE_ACTIVITY: initInFieldMaintenanceActivity.type,
  CHANGE_IN_FIELD_MAINTENANCE_ACTIVITY: changeInFieldMaintenanceActivity.type,
  INIT_CURRENT_IN_FIELD_MAINTENANCE_TASKS: initCurrentInFieldMaintenanceTasks.type,
  UPDATE_CURRENT_IN_FIELD_MAINTENANCE_TASKS: updateCurrentInFieldMaintenanceTasks.type,
  UPDATE_CURRENT_IN_FIELD_MAINTENANCE_NOTES: updateCurrentInFieldMaintenanceNotes.type,
  UPDATE_CURRENT_IN_FIELD_MAINTENANCE_COMPONENT_ID: updateCurrentInFieldMaintenanceComponentId.type,
  ADD_IN_FIELD_MAINTENANCE: addInFieldMaintenance.type,
  STORE_IN_FIELD_MAINTENANCE: storeInFieldMaintenance.type,
  START_POST_SINGLE_IN_FIELD_MAINTENANCE: startPostSingleInFieldMaintenance.type,
  POST_SINGLE_IN_FIELD_MAINTENANCE_SUCCESS: postSingleInFieldMaintenanceSuccess.type,
  POST_SINGLE_IN_FIELD_MAINTENANCE_FAILED: postSingleInFieldMaintenanceFailed.type,
} as const;
