import { createAction } from '@reduxjs/toolkit';
import type { AirspaceCheckResult } from '@/features/airspace/types';
import type { MissionId } from '@/features/missions/types';
import type { InstantAirspaceCheckParameters, InstantCheckResultStatus, InstantMissionResult } from './types';

// ---- The airspace check at the device's position

export const instantMissionStartAirspaceChecker = createAction('instant_mission/start_airspace_checker');

export const instantMissionStopAirspaceChecker = createAction('instant_mission/stop_airspace_checker');

export const instantMissionUpdateAirspaceCheckResult = createAction(
  'instant_mission/update_airspace_check_result',
  (
    result: AirspaceCheckResult | null,
    resultStatus: InstantCheckResultStatus,
    parameters: InstantAirspaceCheckParameters,
  ) => ({ payload: { result, parameters }, meta: { resultStatus } }),
);

export const updateInstantMissionAirspaceMessage = createAction(
  'instant_mission/update_airspace_message',
  (message: string | null) => ({ payload: { message } }),
);

/** `isBackground` if the user has not asked for the check. */
export const refreshInstantMissionAirspaceCheck = createAction<{ isBackground: boolean } | undefined>(
  'instant_mission/refresh_airspace_check',
);

export const updateInstantMissionAirspaceCheckSettingMaxHeight = createAction(
  'instant_mission/update_airspace_check_setting_max_height',
  (maximumHeight: number) => ({ payload: { maximumHeight } }),
);

export const updateInstantMissionAirspaceCheckSettingRadius = createAction(
  'instant_mission/update_airspace_check_setting_radius',
  (radius: number) => ({ payload: { radius } }),
);

export const initiateFetchNoticeInstantMission = createAction('instant_mission/initiate_fetch_notice');

// ---- The steps

export const startInstantMission = createAction('instant_mission/start');

export const cancelInstantMission = createAction('instant_mission/cancel', (missionId: MissionId) => ({
  payload: { missionId },
}));

export const flyInstantMission = createAction('instant_mission/fly', (missionId: MissionId) => ({
  payload: { missionId },
}));

export const finishFlyingInstantMission = createAction('instant_mission/finish_flying', (missionId: MissionId) => ({
  payload: { missionId },
}));

export const completeInstantMission = createAction('instant_mission/complete', (missionId: MissionId) => ({
  payload: { missionId },
}));

/** The user is told that the mission has been closed, unless that was the user's own choice. */
export const completeAndWipeInstantMission = createAction(
  'instant_mission/clean_and_wipe',
  (missionId: MissionId, isChosen = false) => ({ payload: { missionId, isChosen } }),
);

/** The duration that the crew has entered after the landing, in seconds. */
export const correctInstantDuration = createAction(
  'instant_mission/correct_duration',
  (missionId: MissionId, duration: number) => ({ payload: { missionId, duration } }),
);

/** The answer to `takenOver`: claims the primary role for this device and repeats the step that was stopped. */
export const takeOverInstantMission = createAction('instant_mission/take_over');

export const resetInstantMission = createAction('isntant_mission/reset', (missionId?: MissionId) => ({
  payload: { missionId },
}));

/** Without a result, clears the running instant mission. */
export const updateSetupInstantMission = createAction(
  'instant_mission/update_setup',
  (missionResult?: InstantMissionResult) => ({ payload: { missionResult } }),
);

export const updateInstantMissionBasedOnStatus = createAction(
  'instant_mission/update_based_on_status',
  (missionId: MissionId) => ({ payload: { missionId } }),
);

// ---- Notifications

export const startInstantMissionNotification = createAction(
  'instant_mission/instant_missionstart_notification',
  (missionId: MissionId) => ({ payload: { missionId } }),
);

export const flyInstantMissionNotification = createAction(
  'instant_mission/fly_notification',
  (missionId: MissionId) => ({ payload: { missionId } }),
);

export const finishFlyingInstantMissionNotification = createAction(
  'instant_mission/finish_flying_notification',
  (missionId: MissionId) => ({ payload: { missionId } }),
);

// ---- The screen

export const initInstantMissionScreen = createAction('instant_mission/init_screen');

export const refreshInstantMission = createAction('instant_mission/refresh_instant_mission');

export const updateInstantMissionName = createAction('instant_mission/update_name', (name: string | null) => ({
  payload: { name },
}));

export const updateInstantMissionAutomaticName = createAction(
  'instant_mission/update_automatic_name',
  (name: string | null) => ({ payload: { name } }),
);

export const updateInstantMissionDetailsError = createAction(
  'instant_mission/update_details_error',
  (error: string | null) => ({ payload: { error } }),
);

export const checkInstantMissionFlightLogs = createAction(
  'instant_mission/check_instant_mission_flight_logs',
  (missionId: number | null) => ({ payload: { missionId } }),
);

export const initiateFetchRegisterStatusesInstantMission = createAction(
  'instant_mission/initiate_fetch_register_statuses',
);

export const InstantMissionActions = {
  START_AIRSPACE_CHECKER: instantMissionStartAirspaceChecker.type,
  STOP_AIRSPACE_CHECKER: instantMissionStopAirspaceChecker.type,
  UPDATE_AIRSPACE_CHECK_RESULT: instantMissionUpdateAirspaceCheckResult.type,
  UPDATE_INSTANT_MISSION_AIRSPACE_MESSAGE: updateInstantMissionAirspaceMessage.type,
  REFRESH_INSTANT_MISSION_AIRSPACE_CHECK: refreshInstantMissionAirspaceCheck.type,
  RESET_INSTANT_MISSION: resetInstantMission.type,
  START_INSTANT_MISSION: startInstantMission.type,
  CANCEL_INSTANT_MISSION: cancelInstantMission.type,
  FLY_INSTANT_MISSION: flyInstantMission.type,
  FINISH_FLYING_INSTANT_MISSION: finishFlyingInstantMission.type,
  COMPLETE_INSTANT_MISSION: completeInstantMission.type,
  UPDATE_SETUP_INSTANT_MISSION: updateSetupInstantMission.type,
  UPDATE_INSTANT_MISSION_NAME: updateInstantMissionName.type,
  UPDATE_INSTANT_MISSION_AUTOMATIC_NAME: updateInstantMissionAutomaticName.type,
  START_INSTANT_MISSION_NOTIFICATION: startInstantMissionNotification.type,
  FLY_INSTANT_MISSION_NOTIFICATION: flyInstantMissionNotification.type,
  FINISH_FLYING_INSTANT_MISSION_NOTIFICATION: finishFlyingInstantMissionNotification.type,
  UPDATE_INSTANT_MISSION_BASED_ON_STATUS: updateInstantMissionBasedOnStatus.type,
  UPDATE_INSTANT_MISSION_DETAILS_ERROR: updateInstantMissionDetailsError.type,
  INITIATE_FETCH_NOTICE_INSTANT_MISSION: initiateFetchNoticeInstantMission.type,
  COMPLETE_AND_WIPE_INSTANT_MISSION: completeAndWipeInstantMission.type,
  UPDATE_AIRSPACE_CHECK_SETTING_MAX_HEIGHT: updateInstantMissionAirspaceCheckSettingMaxHeight.type,
  UPDATE_AIRSPACE_CHECK_SETTING_RADIUS: updateInstantMissionAirspaceCheckSettingRadius.type,
  CHECK_INSTANT_MISSION_FLIGHT_LOGS: checkInstantMissionFlightLogs.type,
  INITIATE_FETCH_REGISTER_STATUSES_INSTANT_MISSION: initiateFetchRegisterStatusesInstantMission.type,
  INIT_INSTANT_MISSION_SCREEN: initInstantMissionScreen.type,
  REFRESH_INSTANT_MISSION: refreshInstantMission.type,
} as const;
