import { createAction } from '@reduxjs/toolkit';
import type { OrvaneRelease, OrvaneStatusResponse, UploadingStatus } from './types';

export const navToSettingsView = createAction('nav_to_settings_view');
export const updateUploadingStatus = createAction('update_uploading_status', (uploadingStatus: UploadingStatus) => ({
  payload: { uploadingStatus },
}));
export const sendDebugReport = createAction('send_debug_report');
export const fetchOrvaneRelease = createAction('fetch_orvane_release');
export const updateOrvaneReleaseInfo = createAction(
  'update_orvane_release_info',
  (releaseInfo?: OrvaneRelease[] | null) => ({
    payload: { releaseInfo: Array.isArray(releaseInfo) ? releaseInfo : [] },
  }),
);
export const fetchOrvaneReleaseFile = createAction('fetch_orvane_release_file', (url: string) => ({
  payload: { url },
}));
export const updateOrvaneReleaseFileInfo = createAction(
  'update_orvane_release_file_info',
  (message: string, error: string) => ({ payload: { message, error } }),
);
export const fetchOrvaneStatus = createAction('fetch_orvane_status');
export const updateOrvaneStatusResponse = createAction(
  'update_orvane_status_response',
  (statusResponse: OrvaneStatusResponse) => ({ payload: { statusResponse } }),
);
export const navToMyProfileView = createAction('nav_to_my_profile_view');
export const navToAccountView = createAction('nav_to_account_view');

export const SettingsActions = {
  NAV_TO_SETTINGS_VIEW: navToSettingsView.type,
  UPDATE_UPLOADING_STATUS: updateUploadingStatus.type,
  SEND_DEBUG_REPORT: sendDebugReport.type,
  FETCH_ORVANE_RELEASE: fetchOrvaneRelease.type,
  UPDATE_ORVANE_RELEASE_INFO: updateOrvaneReleaseInfo.type,
  FETCH_ORVANE_RELEASE_FILE: fetchOrvaneReleaseFile.type,
  UPDATE_ORVANE_RELEASE_FILE_INFO: updateOrvaneReleaseFileInfo.type,
  FETCH_ORVANE_STATUS: fetchOrvaneStatus.type,
  UPDATE_ORVANE_STATUS_RESPONSE: updateOrvaneStatusResponse.type,
  NAV_TO_MY_PROFILE_VIEW: navToMyProfileView.type,
  NAV_TO_ACCOUNT_VIEW: navToAccountView.type,
} as const;

export const updateIsAutoSync = createAction('update_is_auto_sync', (value: boolean) => ({ payload: { value } }));

export const SystemSettingsActions = { UPDATE_IS_AUTO_SYNC: updateIsAutoSync.type } as const;

export const updateAllowPerformanceData = createAction('privacy/UPDATE_ALLOW_PERFORMANCE_DATA', (value: boolean) => ({
  payload: { value },
}));
export const updateAllowProductData = createAction('privacy/UPDATE_ALLOW_PRODUCT_DATA', (value: boolean) => ({
  payload: { value },
}));

export const PrivacySettingsActions = {
  UPDATE_ALLOW_PERFORMANCE_DATA: updateAllowPerformanceData.type,
  UPDATE_ALLOW_PRODUCT_DATA: updateAllowProductData.type,
} as const;
