import { getMissionSelectionState, type RootState } from '@/store/rootState';

export const getCurrentMissionId = (state: RootState) => getMissionSelectionState(state).currentMissionId;
