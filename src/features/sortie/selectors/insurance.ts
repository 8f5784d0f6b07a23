import type { RootState } from '@/store/rootState';

export const getInsuranceSetup = (state: RootState) => state.InsuranceReducer;
