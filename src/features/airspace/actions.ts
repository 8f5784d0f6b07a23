import { createAction } from '@reduxjs/toolkit';
import type { Geometry } from 'geojson';
import type { Coordinate, MapFeature } from '@/features/map/types';
import type {
  AirspaceCheckExternalParams,
  AirspaceCheckParameters,
  AirspaceCheckResult,
  AirspaceJurisdiction,
  CachedJurisdiction,
  MapLayersInfo,
  PlannedCheck,
  Ruleset,
  ValidDataset,
} from './types';

export const navToAirspaceView = createAction('nav_to_airspace_view');

export const resetAirspaceReducer = createAction('reset_airspace_reducer');

export const updateAirspaceFeatures = createAction(
  'update_airspace_features',
  (queryFeatures?: MapFeature[], nearbyFeatures?: MapFeature[]) => ({ payload: { queryFeatures, nearbyFeatures } }),
);

export const updateCheckpointTimezone = createAction('update_checkpoint_timezone', (timezone?: string) => ({
  payload: { timezone },
}));

export const fetchJurisdiction = createAction(
  'fetch_jurisdiction',
  (queryFeatures: MapFeature[], isMissionPlanning?: boolean) => ({ payload: { queryFeatures, isMissionPlanning } }),
);

export const updateCurrentJurisdiction = createAction('update_current_jurisdiction', (jurisdiction?: string) => ({
  payload: { jurisdiction },
}));

export const updateAirspaceCheckParameters = createAction(
  'update_airspace_check_parameters',
  (airspaceCheckParameters?: Partial<AirspaceCheckParameters>) => ({ payload: { airspaceCheckParameters } }),
);

export const updateAirspaceCheckResult = createAction(
  'update_airspace_check_result',
  (result?: AirspaceCheckResult | null, plan?: PlannedCheck | null) => ({
    payload: { result, plan, time: new Date().toISOString() },
  }),
);

export const updateAirspaceCheckSettingRuleset = createAction(
  'update_airspace_check_setting_ruleset',
  (ruleset?: string, record?: Ruleset) => ({ payload: { ruleset, record } }),
);

export const updateAirspaceCheckSettingDate = createAction('update_airspace_check_setting_date', (date: string) => ({
  payload: { date },
}));

export const updateAirspaceCheckSettingTime = createAction(
  'update_airspace_check_setting_time',
  (startTime: string, endTime: string, duration: number | null) => ({ payload: { startTime, endTime, duration } }),
);

export const updateAirspaceCheckSettingMaxHeight = createAction(
  'update_airspace_check_setting_max_height',
  (maximumHeight: number) => ({ payload: { maximumHeight } }),
);

export const updateAirspaceCheckSettingRadius = createAction(
  'update_airspace_check_setting_radius',
  (radius: number | null, queryFeatures?: MapFeature[]) => ({ payload: { radius, queryFeatures } }),
);

export const refreshAirspaceCheckQuery = createAction(
  'refresh_airspace_check_query',
  (queryFeatures: MapFeature[]) => ({ payload: { queryFeatures } }),
);

export const applyAirspaceCheckDataToMissionPlanning = createAction(
  'apply_airspace_check_data_to_mission_planning',
  () => ({ payload: {} }),
);

export const loadNewMissionDataFromAirspaceCheck = createAction(
  'load_new_mission_data_from_airspace_check',
  (
    airspaceCheckParameters: Partial<AirspaceCheckParameters>,
    name: string,
    timezone: string | undefined,
    /** Seconds. */
    duration: number,
    featureCollection: MapFeature[],
    centralCoordinate: Coordinate | null,
    orgId: number,
  ) => ({
    payload: { airspaceCheckParameters, name, timezone, duration, featureCollection, centralCoordinate, orgId },
  }),
);

/** Opens or closes the result card; without a value, toggles it. */
export const toggleAirspaceInfoButton = createAction('toggle_airspace_info_button', (value?: boolean) => ({
  payload: { value },
}));

export const flightAreaRelocationAirspaceCheck = createAction(
  'flight_area_relocation_airspace_check',
  (queryFeatures?: MapFeature[], radius?: number, startTime?: string, endTime?: string, duration?: number) => ({
    payload: { queryFeatures, radius, startTime, endTime, duration },
  }),
);

/** Clears the last check if its time window has passed. */
export const endPassedAirspaceCheck = createAction('end_passed_airspace_check', (now: number) => ({
  payload: { now },
}));

export const cancelAirspaceCheck = createAction('cancel_airspace_check');

export const updateCachedJurisdiction = createAction(
  'update_cached_jurisdiction',
  (cachedJurisdiction: CachedJurisdiction) => ({ payload: { cachedJurisdiction } }),
);

export const fetchValidDatasets = createAction('fetch_valid_datasets');

export const updateValidDatasets = createAction('update_valid_datasets', (validDatasets: ValidDataset[]) => ({
  payload: { validDatasets },
}));

export const updateMapLayersInfo = createAction('update_map_layers_info', (mapLayersInfo?: MapLayersInfo) => ({
  payload: { mapLayersInfo },
}));

export const updateAirspaceCheckExternalParams = createAction(
  'update_airspace_check_external_params',
  (externalParams: AirspaceCheckExternalParams) => ({ payload: { externalParams } }),
);

export const updateAirspaceJurisdiction = createAction(
  'update_airspace_jurisdiction',
  (airspaceJurisdiction: AirspaceJurisdiction) => ({ payload: { airspaceJurisdiction } }),
);

export const updateAirspaceErrorMessage = createAction(
  'update_airspace_error_message',
  (errorMessage: string | null) => ({ payload: { errorMessage } }),
);

export const initiateAirspaceCheck = createAction(
  'initiate_airspace_check',
  (queryFeatures: MapFeature[], isMissionPlanning?: boolean, requiresExternalUrl?: boolean) => ({
    payload: { queryFeatures, isMissionPlanning, requiresExternalUrl },
  }),
);

export const initiateAirspaceAuthorizationCheck = createAction(
  'initiate_airspace_authorization_check',
  (queryFeatures: MapFeature[], missionWorkflowVersionId: number | null) => ({
    payload: { queryFeatures, missionWorkflowVersionId },
  }),
);

export const initiateFetchNoticeAirspace = createAction(
  'initiate_fetch_notice_airspace',
  (boundsGeometry: Geometry) => ({ payload: { boundsGeometry } }),
);

export const updateMissedNoticeArea = createAction('update_missed_notice_area', (missedNoticeArea?: Geometry) => ({
  payload: { missedNoticeArea },
}));

export const AirspaceActions = {
  NAV_TO_AIRSPACE_VIEW: navToAirspaceView.type,
  RESET_AIRSPACE_REDUCER: resetAirspaceReducer.type,
  UPDATE_AIRSPACE_FEATURES: updateAirspaceFeatures.type,
  UPDATE_CHECKPOINT_TIMEZONE: updateCheckpointTimezone.type,
  FETCH_JURISDICTION: fetchJurisdiction.type,
  UPDATE_CURRENT_JURISDICTION: updateCurrentJurisdiction.type,
  UPDATE_AIRSPACE_CHECK_PARAMETERS: updateAirspaceCheckParameters.type,
  UPDATE_AIRSPACE_CHECK_RESULT: updateAirspaceCheckResult.type,
  UPDATE_AIRSPACE_CHECK_SETTING_RULESET: updateAirspaceCheckSettingRuleset.type,
  UPDATE_AIRSPACE_CHECK_SETTING_DATE: updateAirspaceCheckSettingDate.type,
  UPDATE_AIRSPACE_CHECK_SETTING_TIME: updateAirspaceCheckSettingTime.type,
  UPDATE_AIRSPACE_CHECK_SETTING_MAX_HEIGHT: updateAirspaceCheckSettingMaxHeight.type,
  UPDATE_AIRSPACE_CHECK_SETTING_RADIUS: updateAirspaceCheckSettingRadius.type,
  REFRESH_AIRSPACE_CHECK_QUERY: refreshAirspaceCheckQuery.type,
  APPLY_AIRSPACE_CHECK_DATA_TO_MISSION_PLANNING: applyAirspaceCheckDataToMissionPlanning.type,
  LOAD_NEW_MISSION_DATA_FROM_AIRSPACE_CHECK: loadNewMissionDataFromAirspaceCheck.type,
  TOGGLE_AIRSPACE_INFO_BUTTON: toggleAirspaceInfoButton.type,
  FLIGHT_AREA_RELOCATION_AIRSPACE_CHECK: flightAreaRelocationAirspaceCheck.type,
  END_PASSED_AIRSPACE_CHECK: endPassedAirspaceCheck.type,
  CANCEL_AIRSPACE_CHECK: cancelAirspaceCheck.type,
  UPDATE_CACHED_JURISDICTION: updateCachedJurisdiction.type,
  FETCH_VALID_DATASETS: fetchValidDatasets.type,
  UPDATE_VALID_DATASETS: updateValidDatasets.type,
  UPDATE_MAP_LAYERS_INFO: updateMapLayersInfo.type,
  UPDATE_AIRSPACE_CHECK_EXTERNAL_PARAMS: updateAirspaceCheckExternalParams.type,
  UPDATE_AIRSPACE_JURISDICTION: updateAirspaceJurisdiction.type,
  UPDATE_AIRSPACE_ERROR_MESSAGE: updateAirspaceErrorMessage.type,
  INITIATE_AIRSPACE_CHECK: initiateAirspaceCheck.type,
  INITIATE_AIRSPACE_AUTHORIZATION_CHECK: initiateAirspaceAuthorizationCheck.type,
  INITIATE_FETCH_NOTICE_AIRSPACE: initiateFetchNoticeAirspace.type,
  UPDATE_MISSED_NOTICE_AREA: updateMissedNoticeArea.type,
} as const;
