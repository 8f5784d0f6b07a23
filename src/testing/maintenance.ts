import * as actions from '@/features/maintenance/actions';
import {
  IconFamily,
  type InFieldMaintenanceCommand,
  type MaintenanceLog,
  ResourceCategory,
  type SchematicComponent,
} from '@/features/maintenance/types';
import type { DisplayableMission, MissionId } from '@/features/missions/types';
import type { ServerCall } from './fakeServer';

export const MAINTENANCE = 'POST /mobileapi/user/missions/*/maintenance';

export const buildComponent = (
  id: number,
  name = 'Propeller',
  resourceCategory = ResourceCategory.CRAFT,
): SchematicComponent => ({
  id,
  designation: `P${id}`,
  componentType: { name, icon: 'fan', iconFamily: IconFamily.AWESOME, resourceCategory },
  resourceSchematicId: 5,
  attachmentId: 50 + id,
});

/** The actions of the screen for a serviceable RPA with a note on one component. */
export const noteMaintenance = (missionId: MissionId, note: string) => [
  actions.changeInFieldMaintenanceActivity(missionId, 21, ResourceCategory.CRAFT),
  actions.initCurrentInFieldMaintenanceTasks([buildComponent(1)]),
  actions.updateCurrentInFieldMaintenanceNotes(1, note),
  actions.storeInFieldMaintenance(missionId, true),
];

/** Stores a maintenance record as the platform does, which writes the time in another form. */
export const addLog = (mission: DisplayableMission, { body }: ServerCall): MaintenanceLog => {
  const { requestTime, resourceCategory, resourceId, safeToUse, tasks } = body as InFieldMaintenanceCommand;
  const logs = mission.maintenanceLogs ?? [];
  const log = {
    ...{ id: 6000 + logs.length, resourceCategory, resourceId, safeToUse },
    requestTime: requestTime.replace('Z', '+00:00'),
    activities: [{ tasks: tasks.map(({ notes }) => ({ component: null, taskType: null, notes })) }],
  };
  mission.maintenanceLogs = [...logs, log];
  return log;
};
