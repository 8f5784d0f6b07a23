import { createAction } from '@reduxjs/toolkit';
import { sendDebugReport, updateUploadingStatus } from '@/features/settings/actions';
import type { WebViewParams } from './types';

export const navToWebView = createAction('nav_to_web_view', (params?: WebViewParams) => ({ payload: { params } }));

export const WebViewActions = {
  NAV_TO_WEB_VIEW: navToWebView.type,
  UPDATE_UPLOADING_STATUS: updateUploadingStatus.type,
  SEND_DEBUG_REPORT: sendDebugReport.type,
} as const;
