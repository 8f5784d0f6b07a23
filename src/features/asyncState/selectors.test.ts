import { initialMissionListState, type MissionListState } from '@/features/missions/types';
import type { RootState } from '@/store/rootState';
import { getSelectedOrgPlanMissionStatus, makeGetPlanMissionOrgStatus } from './selectors';
import { idlePlanMissionOrgStatus as idle, initialAsyncStateState } from './types';

const synced = { ...idle, status: 'success' as const };
const stateWith = (orgSelected: MissionListState['orgSelected']) => {
  const state: Partial<RootState> = {
    AsyncStateReducer: {
      ...initialAsyncStateState,
      planMission: { ...initialAsyncStateState.planMission, orgStatus: { 12: synced } },
    },
    MissionListReducer: { ...initialMissionListState, orgSelected },
  };
  return state as RootState;
};

test.each([
  [12, synced],
  [13, idle],
  [null, idle],
  ['INVALID' as const, idle],
])('planning status with organisation %s selected', (orgSelected, status) => {
  expect(getSelectedOrgPlanMissionStatus(stateWith(orgSelected))).toBe(status);
});

test('planning status of any organisation', () => {
  expect(makeGetPlanMissionOrgStatus(12)(stateWith(null))).toBe(synced);
  expect(makeGetPlanMissionOrgStatus(13)(stateWith(null))).toBe(idle);
});
