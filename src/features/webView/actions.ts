import { createAction } from '@reduxjs/toolkit';
import type { WebViewParams } from './types';

export const navToWebView = createAction('nav_to_web_view', (params?: WebViewParams) => ({ payload: { params } }));

export const WebViewActions = {
  NAV_TO_WEB_VIEW: navToWebView.type,
  UPDATE_UPLOADING_STATUS: 'update_uploading_status',
  SEND_DEBUG_REPORT: 'send_debug_report',
} as const;
