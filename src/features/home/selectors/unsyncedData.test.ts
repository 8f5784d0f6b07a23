import { combineReducers } from '@reduxjs/toolkit';
import { AttachmentDetailsStatus, StoredAttachmentStatus } from '@/features/attachments/types';
import { initialIncidentReportState } from '@/features/incidentReports/types';
import { MissionMessageType, type MissionResult, MissionStatus, MissionType } from '@/features/missions/types';
import { INITIAL_NEW_MISSION_DETAILS as draftDetails } from '@/features/planMission/types';
import { reducers } from '@/store/reducers';
import type { RootState } from '@/store/rootState';
import { buildApproval, buildMessage, buildMission, buildMissionResult } from '@/testing/builders';
import { getSyncStatusText } from './syncStatus';
import { getUnsyncedData } from './unsyncedData';

const { DRAFT, FLYING } = MissionStatus;
const { REQUIRES_DOWNLOADING, REQUIRES_UPLOADING, SYNCED, UPLOADING } = StoredAttachmentStatus;

const initial = combineReducers(reducers)(undefined, { type: 'start' }) as RootState;
const holding = <Slice extends keyof RootState>(slice: Slice, fields: { [F in keyof RootState[Slice]]?: unknown }) =>
  ({
    ...initial,
    NativeCapabilitiesReducer: { ...initial.NativeCapabilitiesReducer, isConnected: true },
    [slice]: { ...initial[slice], ...fields },
  }) as RootState;

const result = (fields: Partial<MissionResult>) =>
  holding('MissionResultsReducer', { missionResults: [buildMissionResult(fields)] });
const candidate = (missionId: number | string) =>
  holding('OfflineModeReducer', {
    offlineMissionPlanningDetailsList: [{ organisationId: 6, offlineMissionCandidates: [{ missionId }] }],
  });
const instant = (id: number | string) =>
  holding('MissionListReducer', { missionList: [buildMission({ id, type: MissionType.INSTANT_MISSION })] });
const photo = (status: StoredAttachmentStatus) =>
  holding('AttachmentReducer', { attachmentList: [{ entityType: 'Sortie', entityId: null, status }] });
const rename = (status: AttachmentDetailsStatus) =>
  holding('AttachmentReducer', { attachmentDetailsList: [{ status }] });
const logs = (...statuses: StoredAttachmentStatus[]) =>
  holding('FlightLoggingReducer', { flightLogList: statuses.map((status) => ({ status })) });
const maintenance = (dirty: boolean) =>
  holding('InFieldMaintenanceReducer', { inFieldMaintenanceActivities: [{ dirty }] });
const report = (fields: object) =>
  holding('IncidentReportReducer', {
    newIncidentReport: { id: null, body: { ...initialIncidentReportState.newIncidentReport.body, ...fields } },
  });

const acceptance = {
  approvals: [buildApproval()],
  approvalConditions: [
    {
      id: 71,
      approvalConditionsAccepted: true,
      isApprovalConditionsViewOnly: false,
      acceptApproval: { missionApprovalId: 71 },
    },
  ],
};
const signoff = { rpaId: 21, unlistedRpaId: null, serviceability: null, unserviceablePresetIssuesIndex: [] };
const DATA = 'unsynced data';

test.each<[string, RootState, string]>([
  ['a flown mission', result({ status: FLYING, dirty: true }), '1 unsynced mission'],
  ['a copy that waits for its backup', result({ forBackup: true }), DATA],
  ['a message on its way', result({ discussions: [buildMessage({ status: MissionMessageType.UPLOADING })] }), DATA],
  ['an acceptance', result(acceptance), DATA],
  ['a sign-off', result({ status: FLYING, serviceabilitySignoff: [signoff] }), DATA],
  ['a ready mission that only the device knows', result({ id: 'u' }), DATA],
  ["another organisation's offline mission", candidate('u'), DATA],
  ['an instant mission made offline', instant('u'), DATA],
  ['a photo that waits for its flight', photo(REQUIRES_UPLOADING), DATA],
  ['a photo on its way', photo(UPLOADING), DATA],
  ['a new name', rename(AttachmentDetailsStatus.REQUIRES_UPDATE), DATA],
  ['a new name on its way', rename(AttachmentDetailsStatus.UPLOADING), DATA],
  ['logs', logs(REQUIRES_UPLOADING, UPLOADING, SYNCED), '2 unsynced files'],
  ['a maintenance record', maintenance(true), DATA],
  ['an incident report that was submitted', report({ missionId: 1 }), DATA],
  ['one whose mission has been deleted since', report({ incidentTime: '2026-12-01T00:00:00Z' }), DATA],
])('%s counts as unsynced, and the menu says so', (_, state, words) => {
  expect(getUnsyncedData(state)).toBe(words);
  expect(getSyncStatusText(state)).toBe('DATA NOT ALL SYNCED');
});

test.each<[string, RootState, string]>([
  ['an edited draft', result({ status: DRAFT, dirty: true }), '1 unsynced mission'],
  ['a clone', result({ id: 'u', status: DRAFT, draftDetails }), DATA],
  ['the holder of a plan never saved', result({ id: 'u', status: DRAFT }), ''],
  ['a mission made here and sent', result({ unsavedMissionId: 'u', draftDetails }), ''],
  ['a posted offline mission', candidate(1), ''],
  ['a posted instant mission', instant(1), ''],
  ["a photo of the server's", photo(REQUIRES_DOWNLOADING), ''],
  ['an accepted name', rename(AttachmentDetailsStatus.SYNCED), ''],
  ['an accepted maintenance record', maintenance(false), ''],
  ['an incident report that was begun', report({ report: 'A gull' }), 'an unfinished incident report'],
])('%s leaves the menu at "DATA SYNCED"', (_, state, words) => {
  expect(getUnsyncedData(state)).toBe(words);
  expect(getSyncStatusText(state)).toBe('DATA SYNCED ');
});
