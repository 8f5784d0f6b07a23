import { uploadingStoreState } from '@/api/settings';
import { ApiError, messageOf } from '@/core/errors';
import { getNetworkConnected } from '@/features/device/selectors';
import { getAuthUser } from '@/features/login/selectors';
import { saveStateBackup } from '@/features/missionSync/service/saveStateBackup';
import { deviceInfo } from '@/platform/deviceInfo';
import type { RootState } from '@/store/rootState';
import type { CrashReport } from '../types';

export type ReportState = {
  reportStatus: 'idle' | 'working' | 'sent' | 'saved' | 'offline' | 'failed';
  reportError?: string;
};

export const buildCrashReport = (crash: CrashReport, state: RootState) => ({ ...state, crashReport: crash });

export const sendCrashReport = async (crash: CrashReport, state: RootState): Promise<ReportState> => {
  if (!getNetworkConnected(state)) return { reportStatus: 'offline' };
  try {
    await uploadingStoreState(buildCrashReport(crash, state), '', getAuthUser(state)?.email ?? '');
    return { reportStatus: 'sent' };
  } catch (failure) {
    const status = failure instanceof ApiError && failure.status ? `${failure.status} ` : '';
    const message = messageOf(failure);
    return { reportStatus: 'failed', reportError: `Send: ${status}${message}` };
  }
};

export const saveCrashReport = async (crash: CrashReport, state: RootState): Promise<ReportState> => {
  const result = await saveStateBackup(buildCrashReport(crash, state));
  return result.saved ? { reportStatus: 'saved' } : { reportStatus: 'failed', reportError: `Save: ${result.reason}` };
};

export const reportStatusText = ({ reportStatus, reportError }: ReportState): string | undefined => {
  switch (reportStatus) {
    case 'working':
      return 'Preparing report…';
    case 'sent':
      return 'Report sent. Thank you.';
    case 'saved':
      return "Report saved to the app's Backups folder.";
    case 'offline':
      return deviceInfo.os === 'android'
        ? 'No connection. Save the report instead.'
        : 'No connection. Please try again when online.';
    case 'failed':
      return `That did not work. Please try again.${reportError ? `\n${reportError}` : ''}`;
    default:
      return undefined;
  }
};
