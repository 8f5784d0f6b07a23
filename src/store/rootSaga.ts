import { call } from 'typed-redux-saga';
import { deviceRoot } from '@/features/device/sagas/root';
import { enhancedHelpRoot } from '@/features/enhancedHelp/sagas/root';
import { loginRoot, verificationRoot } from '@/features/login/sagas/root';
import { waitForAuthenticationReady } from '@/features/login/sagas/signIn/waitForAuthenticationReady';
import { runUpdateTimer } from '@/features/login/sagas/tokenTimer';
import { missionSyncRoot } from '@/features/missionSync/sagas/root';
import { planningSyncWatchers } from '@/features/organisations/sagas/root';
import { settingsRoot } from '@/features/settings/sagas/root';
import { userAuthoritiesRoot } from '@/features/userAuthorities/sagas/root';
import { webViewRoot } from '@/features/webView/sagas/root';
import { openPlaceholders } from '@/navigation/placeholders';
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
  missionDetails: openPlaceholders,
  planMission: planningSyncWatchers,
  settings: settingsRoot,
  userAuthorities: userAuthoritiesRoot,
  enhancedHelp: enhancedHelpRoot,
  verification: verificationRoot,
  webView: webViewRoot,
};

/** What the watchers after the wait handle finds nobody before: until then only the device and the sign-in are served. */
export function* root() {
  yield* startWatchers(atOnce, watchers);
  yield* call(waitForAuthenticationReady);
  yield* startWatchers(onceAuthenticationIsReady, watchers);
}
