import { getMapStyleState, type RootState } from '@/store/rootState';

export const getMapRenderKey = (state: RootState) => getMapStyleState(state).mapRenderKey;
