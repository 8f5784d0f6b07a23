import { getPrivacySettingsState, getSettingsState, getSystemSettingsState, type RootState } from '@/store/rootState';

export const getUploadingStatus = (state: RootState) => getSettingsState(state).status;
export const getOrvaneReleaseInfo = (state: RootState) => getSettingsState(state).releaseInfo;
export const getOrvaneStatusResponse = (state: RootState) => getSettingsState(state).statusResponse;

export const getIsAutoSync = (state: RootState) => getSystemSettingsState(state).isAutoSync;

export const getAllowPerformanceData = (state: RootState) => getPrivacySettingsState(state).allowPerformanceData;
export const getAllowProductData = (state: RootState) => getPrivacySettingsState(state).allowProductData;
