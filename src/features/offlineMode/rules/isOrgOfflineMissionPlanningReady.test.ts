import { type OfflineMissionPlanningDetails, OfflineModeStatus, type WorkflowRequiredDocumentation } from '../types';
import { isOrgOfflineMissionPlanningReady } from './isOrgOfflineMissionPlanningReady';

const downloaded: OfflineMissionPlanningDetails = {
  organisationId: 5,
  status: OfflineModeStatus.SYNCED,
  organisationBatterySets: [],
  workflowDocumentations: [{ workflowId: 1 } as WorkflowRequiredDocumentation],
  offlineMissionCandidates: [],
  lastDownloadTime: '2026-12-01T00:00:00Z',
};

test.each<[string, boolean, Partial<OfflineMissionPlanningDetails>]>([
  ['a download', true, {}],
  ['a later one that failed', true, { status: OfflineModeStatus.LAST_SYNCED }],
  ['a later one that runs', true, { status: OfflineModeStatus.SYNCING }],
  ['the organisation has lost the feature', false, { status: OfflineModeStatus.NOT_AVAILABLE }],
  ['the first download has not ended', false, { lastDownloadTime: undefined }],
  ['a download without workflows', false, { workflowDocumentations: [] }],
])('after %s: ready %s', (_, ready, changes) => {
  expect(isOrgOfflineMissionPlanningReady({ ...downloaded, ...changes })).toBe(ready);
});

test('an organisation without an entry is not ready', () => {
  expect(isOrgOfflineMissionPlanningReady(undefined)).toBe(false);
});
