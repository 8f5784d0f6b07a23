import type { RootState } from '@/store/rootState';

export const getAllLotams = (state: RootState) => state.LotamStoreReducer.notices;
