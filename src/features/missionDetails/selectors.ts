import { getMissionDetailsState, type RootState } from '@/store/rootState';

export const getAuthorities = (state: RootState) => getMissionDetailsState(state).authorities;
export const getBatterySearchVisibility = (state: RootState) => getMissionDetailsState(state).isBatterySearchVisible;
export const getNotamsErrorCode = (state: RootState) => getMissionDetailsState(state).notamsErrorCode;
export const getMissionStepAnalytics = (state: RootState) => getMissionDetailsState(state).missionStepsAnalytics;
export const getDummyFlightLogging = (state: RootState) => getMissionDetailsState(state).dummyFlightLogging;
export const getMissionDetailsServiceabilityInputText = (state: RootState) => getMissionDetailsState(state).inputText;
