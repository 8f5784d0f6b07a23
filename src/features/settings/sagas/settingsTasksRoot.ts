import { takeLatest } from 'typed-redux-saga';
import { worker } from '../../../store/sagas/worker';
import { fetchOrvaneReleaseFile, sendDebugReport } from '../actions';
import { doFetchOrvaneReleaseFile } from './doFetchOrvaneReleaseFile';
import { doSendDebugReport } from './doSendDebugReport';

/** What the settings screen starts and what goes on when it is closed. */
export function* settingsTasksRoot() {
  yield* takeLatest(sendDebugReport, worker('doSendDebugReport', doSendDebugReport));
  yield* takeLatest(fetchOrvaneReleaseFile, worker('doFetchOrvaneReleaseFile', doFetchOrvaneReleaseFile));
}
