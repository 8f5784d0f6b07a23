import { call } from 'typed-redux-saga';
import { enhancedHelpRoot } from '../features/enhancedHelp/sagas/root';
import { waitForAuthenticationReady } from '../features/login/sagas/waitForAuthenticationReady';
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
  enhancedHelp: enhancedHelpRoot,
};

/** What the watchers after the wait handle finds nobody before: until then only the device and the sign-in are served. */
export function* root() {
  yield* startWatchers(atOnce, watchers);
  yield* call(waitForAuthenticationReady);
  yield* startWatchers(onceAuthenticationIsReady, watchers);
}
