import { logoutUser } from '@/features/login/actions';
import { startApp } from '@/testing/startApp';
import type { RootState } from './rootState';

type Fate = 'a restart' | 'a logout' | 'both' | 'neither';

/** Whether each slice survives a restart, a logout, both or neither. A new slice has to be entered here. */
const SURVIVES: { [Slice in keyof RootState]: Fate } = {
  AttachmentReducer: 'a restart',
  AuthReducer: 'both',
  MissionResultsReducer: 'a restart',
  PlanMissionReducer: 'a restart',
  MissionListReducer: 'a restart',
  DocumentationReducer: 'a restart',
  MissionSelectionReducer: 'a restart',
  ServerDocumentationReducer: 'a restart',
  MissionDetailsReducer: 'a restart',
  NativeCapabilitiesReducer: 'a logout', // but for the two fields below
  IncidentReportReducer: 'a restart',
  InsuranceReducer: 'a restart',
  RequiredAttachmentReducer: 'a restart',
  FlightLoggingReducer: 'a restart',
  SettingsReducer: 'neither',
  FlightRecordsAmendmentReducer: 'neither',
  InFieldMaintenanceReducer: 'a restart',
  EnhancedHelpReducer: 'a restart',
  MapStyleReducer: 'a restart',
  VerificationReducer: 'neither',
  OfflineModeReducer: 'a restart',
  AirspaceReducer: 'a restart',
  NotificationsReducer: 'a restart',
  MapboxReducer: 'a restart',
  OrgDetailsReducer: 'a restart',
  InstantMissionReducer: 'a restart',
  AsyncStateReducer: 'neither',
  SystemSettingsReducer: 'both',
  LotamStoreReducer: 'a restart',
  PrivacySettingsReducer: 'both',
  CrashLogReducer: 'both',
  MissionNotamsReducer: 'neither',
};

const whole = (state: RootState) => state;

test.each(['a restart', 'a logout'] as const)('the slices that survive %s', async (event) => {
  const slices = Object.keys(SURVIVES) as (keyof RootState)[];
  let phone = await startApp([], Object.fromEntries(slices.map((slice) => [slice, { probe: true }])));
  if (event === 'a logout') phone.dispatch(logoutUser());
  else phone = await startApp([]);
  const state = phone.select(whole);
  expect(slices.filter((slice) => 'probe' in state[slice])).toEqual(
    slices.filter((slice) => [event, 'both'].includes(SURVIVES[slice])),
  );
});

const withStatus = (...statuses: string[]) => statuses.map((status) => ({ status }));
const inStage = (historicalFlightsStatus: string) => ({ historicalFlightsStatus, total: 3 });

test.each<[keyof RootState, object, object]>([
  [
    'AuthReducer',
    { isPostLogin: true, isPostLoginFailing: true, updatingGenericCredentials: true, loginFlowActive: true },
    { isPostLogin: false, isPostLoginFailing: false, updatingGenericCredentials: false, loginFlowActive: false },
  ],
  ['AuthReducer', { isSameUser: false, onNetworkError: true }, { isSameUser: true, onNetworkError: false }],
  [
    'NativeCapabilitiesReducer',
    { disconnectionLogs: [{}], hasBeenLoadedFirstTime: true, isConnected: true },
    { disconnectionLogs: [{}], hasBeenLoadedFirstTime: true, isConnected: false },
  ],
  ['MissionListReducer', { pullRefreshStatus: true }, { pullRefreshStatus: false }],
  ['MissionDetailsReducer', { inputText: 'half a' }, { inputText: '' }],
  [
    'MissionResultsReducer',
    { clonedMissionResults: [{ isCloningMission: true }], instantMissionResult: { syncing: true, dirty: true } },
    { clonedMissionResults: [], instantMissionResult: { syncing: false, dirty: true } },
  ],
  [
    'PlanMissionReducer',
    { fromCreateNewMission: true, missionStartedInOrvane: true, isLocked: true },
    { fromCreateNewMission: false, missionStartedInOrvane: false, isLocked: true },
  ],
  [
    'AttachmentReducer',
    {
      attachmentList: withStatus('UPLOADING', 'DOWNLOADING', 'SYNCED'),
      authorityAttachmentList: [{ status: 'DOWNLOADING', downloading: true, progress: 40 }],
      attachmentDetailsList: withStatus('uploading', 'synced'),
    },
    {
      attachmentList: withStatus('REQUIRES_UPLOADING', 'REQUIRES_DOWNLOADING', 'SYNCED'),
      authorityAttachmentList: [{ status: 'REQUIRES_DOWNLOADING', downloading: false, progress: 0 }],
      attachmentDetailsList: withStatus('requires_update', 'synced'),
    },
  ],
  [
    'FlightLoggingReducer',
    {
      flightLogList: withStatus('UPLOADING', 'SYNCED'),
      isLoggingDevice: true,
      isSearchingForLogs: true,
      isUploadingBulkFlightLogs: true,
      isBulkFlightUploadSuccess: true,
      bulkFlightLogList: inStage('uploading'),
      message: 'Flight logs uploading...',
    },
    {
      flightLogList: withStatus('REQUIRES_UPLOADING', 'SYNCED'),
      isLoggingDevice: true,
      isSearchingForLogs: false,
      isUploadingBulkFlightLogs: false,
      isBulkFlightUploadSuccess: null,
      bulkFlightLogList: inStage('search'),
      message: null,
    },
  ],
  ['FlightLoggingReducer', { bulkFlightLogList: inStage('searching') }, { bulkFlightLogList: inStage('search') }],
  ['FlightLoggingReducer', { bulkFlightLogList: inStage('searched') }, { bulkFlightLogList: inStage('searched') }],
])('after a restart nothing runs in %s', async (slice, before, after) => {
  await startApp([], { [slice]: before });
  expect((await startApp([])).select(whole)[slice]).toMatchObject(after);
});
