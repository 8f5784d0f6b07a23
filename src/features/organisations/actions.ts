import { createAction } from '@reduxjs/toolkit';
import type { BatterySet } from '@/features/planMission/types';
import type { ObjectiveType, OrgNotice, Project, Workgroup } from './types';

export const updateOrgBatterySets = createAction(
  'organisation_details/update_org_battery_sets',
  (organisationId: number, batterySets: BatterySet[]) => ({ payload: { organisationId, batterySets } }),
);
export const updateWorkgroups = createAction(
  'organisation_details/update_workgroups',
  (organisationId: number, workgroups: Workgroup[]) => ({ payload: { organisationId, workgroups } }),
);
export const updateProjectList = createAction(
  'organisation_details/update_project_list',
  (organisationId: number, projectList: Project[]) => ({ payload: { organisationId, projectList } }),
);
export const updateObjectiveTypeList = createAction(
  'organisation_details/update_objective_list',
  (organisationId: number, objectiveTypeList: ObjectiveType[]) => ({ payload: { organisationId, objectiveTypeList } }),
);
export const updateOrgNotices = createAction(
  'organisation_details/update_org_notices',
  (organisationId: number, notices: OrgNotice[]) => ({ payload: { organisationId, notices } }),
);
export const setRouteBasedOnPermissions = createAction('set_route_based_on_permissions');
export const resetAllNotices = createAction('reset_all_notices');

export const OrgDetailsActions = {
  UPDATE_ORG_BATTERY_SETS: updateOrgBatterySets.type,
  UPDATE_WORKGROUPS: updateWorkgroups.type,
  UPDATE_PROJECT_LIST: updateProjectList.type,
  UPDATE_OBJECTIVE_TYPE_LIST: updateObjectiveTypeList.type,
  UPDATE_ORG_NOTICES: updateOrgNotices.type,
  SET_ROUTE_BASED_ON_PERMISSIONS: setRouteBasedOnPermissions.type,
  RESET_ALL_NOTICES: resetAllNotices.type,
} as const;
