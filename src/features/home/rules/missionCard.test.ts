import { type DisplayableMission, type MissionResult, MissionStatus } from '@/features/missions/types';
import { INITIAL_NEW_MISSION_LOCATION } from '@/features/planMission/types';
import { buildMission, buildMissionResult } from '@/testing/builders';
import type { DraftEntry } from '../types';
import { describeFailedSync, findSyncState, setupLocationName } from './missionCard';

const draftAt = (centralCoordinate: { longitude: number; latitude: number } | null): DraftEntry => ({
  status: MissionStatus.DRAFT,
  mission: buildMissionResult({ draftLocation: { ...INITIAL_NEW_MISSION_LOCATION, name: 'Yard', centralCoordinate } }),
  hasUnsupportedAdditionalAuthority: false,
});
const { location } = buildMission();

test.each<[string, Partial<DisplayableMission>]>([
  ['North pier', {}],
  ['North pier', { name: null }],
  [`33°59'24"S   151°0'36"E`, { name: 'North pier' }],
  ['(No location)', { name: 'North pier', location: location && { ...location, features: [] } }],
  ['(No location)', { location: null }],
])('the location is shown as %s for %j', (text, fields) => {
  expect(setupLocationName({ mission: buildMission(fields) })).toBe(text);
});

test('a draft shows its coordinates, never the name of a location', () => {
  expect(setupLocationName(draftAt({ longitude: -1.5, latitude: 0 }))).toBe(`0°0'0"N   1°30'0"W`);
  expect(setupLocationName(draftAt(null))).toBe('(No location)');
});

const FAILED = { syncStatus: 'failed' as const };

test.each<[string, Partial<MissionResult>, id?: string]>([
  ['onDeviceOnly', { forBackup: true, ...FAILED }, 'unsaved'],
  ['unableToSync', { forBackup: true, ...FAILED, dirty: true }],
  ['syncFailed', { ...FAILED, dirty: true, syncing: true }],
  ['syncing', { dirty: true, syncing: true }],
  ['notSynced', { dirty: true }],
  ['unsupported', {}],
])('the state of the sync is %s for %j', (mark, result, ...[id = 1]) => {
  const entry = { mission: buildMission({ id }), isUnsupported: true };
  expect(findSyncState(entry, buildMissionResult({ id, ...result }), false)).toBe(mark);
});

test('the number of the attempt is shown from the first retry on', () => {
  const result = buildMissionResult({ ...FAILED, syncRetryCount: 1, syncError: 'No access' });
  expect(describeFailedSync(result)).toBe('This mission failed to sync (attempt 2).\n\nNo access');
  expect(describeFailedSync({ ...result, syncRetryCount: 0, syncError: undefined })).toBe(
    'This mission failed to sync.\n\nAn unknown error occurred.',
  );
});
