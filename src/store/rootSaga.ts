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
import { startWatchers } from './sagas/startWatchers';

// One line per watcher, in the order in which they begin to listen.
const atOnce = { device: deviceRoot, login: loginRoot };
const onceAuthenticationIsReady = {
  tokenRefresh: runUpdateTimer,
  missionList: missionSyncRoot,
  missionDetails: missionDetailsRoot,
  documentation: documentationRoot,
  attachments: attachmentsRoot,
  serverDocumentation: serverDocumentationRoot,
  planMission: planMissionRoot,
  sortieFlightLogs: sortieFlightLogsRoot,
  incidentReports: incidentReportsRoot,
  insurance: insuranceRoot,
  requiredAttachments: requiredAttachmentsRoot,
  flightLogging: flightLoggingRoot,
  historicalFlights: historicalFlightsRoot,
  settings: settingsRoot,
  userAuthorities: userAuthoritiesRoot,
  flightRecordsAmendment: flightRecordsAmendmentRoot,
  maintenance: maintenanceRoot,
  enhancedHelp: enhancedHelpRoot,
  mapStyle: mapStyleRoot,
  verification: verificationRoot,
  offlineMode: offlineModeRoot,
  airspace: airspaceRoot,
  notifications: notificationsRoot,
  webView: webViewRoot,
  instantMission: instantMissionRoot,
  missionNotams: missionNotamsRoot,
};

/**
 * Starts all watchers. Most wait until the stored state is loaded, because some begin with it, for example with a
 * flight in the air. Without a signed-in user they also wait for the authentication.
 */
export function* root(whenLoaded: () => Promise<void>) {
  yield* startWatchers(atOnce);
  const authentication = yield* fork(waitForAuthenticationReady);
  yield* call(whenLoaded);
  if (!(yield* select(getAuthUser))) yield* join(authentication);
  yield* startWatchers(onceAuthenticationIsReady);
}
