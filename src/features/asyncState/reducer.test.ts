import type { NormalizedError } from '@/core/errors';
import { checkDeviceConnection } from '@/features/device/actions';
import { logoutUser } from '@/features/login/actions';
import {
  clearMissionPlanningError,
  setMissionPlanningOrgStatus,
  setMissionPlanningOrgStatuses,
} from '@/features/planMission/actions/organisation';
import { createNewMission, createNewMissionFailed } from '@/features/planMission/actions/saving';
import { removeOrgFromLoadingIds, setAsyncState, setOrgLoadingIds, startMissionResultsSyncing } from './actions';
import { asyncStateReducer as reduce } from './reducer';
import { isOrgSyncedRecently } from './rules/orgStatus';
import { idlePlanMissionOrgStatus as idle, initialAsyncStateState as initial } from './types';

const error: NormalizedError = { status: null, message: 'no reply', reason: null, timestamp: '2026-12-26T08:00:00Z' };
const synced = '2026-12-26T07:00:00Z';
const run = (...actions: Parameters<typeof reduce>[1][]) => actions.reduce(reduce, initial);

test('setting a flag leaves the others as they are, and adds an unknown one', () => {
  const state = run(startMissionResultsSyncing());
  expect(state).toEqual({ ...initial, missionResults: { ...initial.missionResults, syncing: true } });
  expect(state.planMission).toBe(initial.planMission);
  expect(run(setAsyncState('other', 'loading', true))).toEqual({ ...initial, other: { loading: true } });
});

test('a reconnection clears only what failed offline', () => {
  const before = run(
    setMissionPlanningOrgStatus(1, 'success', null, null, synced),
    setMissionPlanningOrgStatus(1, 'error', error, 'notices', null, true),
    setMissionPlanningOrgStatus(2, 'error', error, ['workgroups', 'planningDetails', 'offlinePrep', 'workgroups']),
  );
  expect(reduce(before, checkDeviceConnection(false))).toBe(before);

  const after = reduce(before, checkDeviceConnection(true));
  expect(after.planMission.orgStatus).toEqual({
    1: { ...idle, failedWhileOffline: true, lastSyncedAt: synced },
    2: { ...idle, status: 'error', error, failedSteps: ['planningDetails', 'workgroups'] },
  });
  expect(reduce(after, checkDeviceConnection(true))).toBe(after);
});

test('the last sync of an organisation is kept until a newer one', () => {
  const state = run(
    setMissionPlanningOrgStatuses([
      setMissionPlanningOrgStatus(1, 'success', null, null, synced),
      setMissionPlanningOrgStatus(1, 'error', error),
    ]),
  );
  expect(state.planMission.orgStatus[1]).toEqual({ ...idle, status: 'error', error, lastSyncedAt: synced });
  expect(reduce(state, clearMissionPlanningError(1)).planMission.orgStatus[1]).toEqual({
    ...idle,
    lastSyncedAt: synced,
  });
  expect(run(clearMissionPlanningError(3)).planMission.orgStatus[3]).toEqual(idle);
});

test('the planning status follows a mission that is being created', () => {
  const { status } = initial.planMission;
  const starting = run(createNewMission(true));
  expect(starting.planMission.status).toEqual({ ...status, saving: true });
  const failed = reduce(starting, createNewMissionFailed('refused'));
  expect(failed.planMission.status).toEqual({ ...status, error: 'refused' });
  expect(reduce(failed, clearMissionPlanningError()).planMission.status).toEqual(status);
  expect(reduce(failed, logoutUser())).toEqual(initial);
});

test('an organisation is removed from the loading list, even if it is in there twice', () => {
  expect(run(setOrgLoadingIds([1, 2, 1]), removeOrgFromLoadingIds(1)).orgDetails.loadingOrgIds).toEqual([2]);
});

test.each([
  ['2026-12-26T08:00:00Z', 59, true],
  ['2026-12-26T08:00:00Z', 60, false],
  ['not a date', 0, false],
  [null, 0, false],
])('synced at %s, %i s ago: recently %s', (lastSyncedAt, seconds, recent) => {
  const now = Date.parse('2026-12-26T08:00:00Z') + seconds * 1000;
  expect(isOrgSyncedRecently({ ...idle, lastSyncedAt }, now)).toBe(recent);
});
