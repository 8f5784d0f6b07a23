import { call, fork, join, select } from 'typed-redux-saga';
import { airspaceRoot } from '@/features/airspace/sagas/root';
import { attachmentsRoot, requiredAttachmentsRoot } from '@/features/attachments/sagas/root';
import { deviceRoot } from '@/features/device/sagas/root';
import { documentationRoot, serverDocumentationRoot } from '@/features/documentation/sagas/root';
import { enhancedHelpRoot } from '@/features/enhancedHelp/sagas/root';
import { flightLoggingRoot, historicalFlightsRoot, sortieFlightLogsRoot } from '@/features/flightLogs/sagas/root';
import { flightRecordsAmendmentRoot } from '@/features/flightRecords/sagas/root';
import { incidentReportsRoot } from '@/features/incidentReports/sagas/root';
import { instantMissionRoot } from '@/features/instantMission/sagas/root';
import { loginRoot, verificationRoot } from '@/features/login/sagas/root';
import { waitForAuthenticationReady } from '@/features/login/sagas/signIn/waitForAuthenticationReady';
import { runUpdateTimer } from '@/features/login/sagas/tokenTimer';
import { getAuthUser } from '@/features/login/selectors';
import { maintenanceRoot } from '@/features/maintenance/sagas/root';
import { mapStyleRoot } from '@/features/map/sagas/root';
import { missionDetailsRoot } from '@/features/missionDetails/sagas/root';
import { missionSyncRoot } from '@/features/missionSync/sagas/root';
import { missionNotamsRoot } from '@/features/notams/sagas/root';
import { notificationsRoot } from '@/features/notifications/sagas/root';
import { offlineModeRoot } from '@/features/offlineMode/sagas/root';
import { planMissionRoot } from '@/features/planMission/sagas/root';
import { settingsRoot } from '@/features/settings/sagas/root';
import { insuranceRoot } from '@/features/sortie/sagas/root';
import { userAuthoritiesRoot } from '@/features/userAuthorities/sagas/root';
import { webViewRoot } from '@/features/webView/sagas/root';
import { startWatchers, type Watcher } from './sagas/startWatchers';

/** In the order in which they begin to listen. */
const atOnce = ['device', 'login'] as const;
const onceAuthenticationIsReady = [
  'tokenRefresh',
  'missionList',
  'missionDetails',
  'documentation',
  'attachments',
  'missionResults',
  'serverDocumentation',
  'planMission',
  'sortieFlightLogs',
  'incidentReports',
  'insurance',
  'requiredAttachments',
  'flightLogging',
  'historicalFlights',
  'settings',
  'userAuthorities',
  'flightRecordsAmendment',
  'maintenance',
  'enhancedHelp',
  'mapStyle',
  'verification',
  'offlineMode',
  'airspace',
  'notifications',
  'webView',
  'instantMission',
  'missionNotams',
] as const;

type Name = (typeof atOnce)[number] | (typeof onceAuthenticationIsReady)[number];

/** One line per watcher. */
const watchers: { [name in Name]?: Watcher } = {
  device: deviceRoot,
  login: loginRoot,
  tokenRefresh: runUpdateTimer,
  missionList: missionSyncRoot,
  airspace: airspaceRoot,
  sortieFlightLogs: sortieFlightLogsRoot,
  flightLogging: flightLoggingRoot,
  historicalFlights: historicalFlightsRoot,
  planMission: planMissionRoot,
  offlineMode: offlineModeRoot,
  settings: settingsRoot,
  userAuthorities: userAuthoritiesRoot,
  enhancedHelp: enhancedHelpRoot,
  verification: verificationRoot,
  missionDetails: missionDetailsRoot,
  documentation: documentationRoot,
  serverDocumentation: serverDocumentationRoot,
  attachments: attachmentsRoot,
  requiredAttachments: requiredAttachmentsRoot,
  incidentReports: incidentReportsRoot,
  insurance: insuranceRoot,
  flightRecordsAmendment: flightRecordsAmendmentRoot,
  maintenance: maintenanceRoot,
  mapStyle: mapStyleRoot,
  notifications: notificationsRoot,
  missionNotams: missionNotamsRoot,
  webView: webViewRoot,
  instantMission: instantMissionRoot,
};

/**
 * What the watchers after the wait handle finds nobody before: until then only the device and the sign-in are served. Some
 * begin with what is stored, such as a flight in the air, and would take a state that is not there yet for an empty one.
 * Whoever is signed in uses the app as soon as it is drawn, however long the sign-on takes to renew the session.
 */
export function* root(whenLoaded: () => Promise<void>) {
  yield* startWatchers(atOnce, watchers);
  const authentication = yield* fork(waitForAuthenticationReady);
  yield* call(whenLoaded);
  if (!(yield* select(getAuthUser))) yield* join(authentication);
  yield* startWatchers(onceAuthenticationIsReady, watchers);
}
