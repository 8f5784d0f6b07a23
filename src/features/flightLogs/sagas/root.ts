import { fork, takeEvery, takeLatest, takeLeading } from 'typed-redux-saga';
import { logoutUser, userChanged } from '@/features/login/actions';
import { startingDummyFlightLogging } from '@/features/missions/actions/run';
import { uploadMissionDone } from '@/features/missions/actions/sync';
import { navigate } from '@/navigation/service/navigation';
import { takeInSequence } from '@/store/sagas/takeInSequence';
import { userWorker } from '@/store/sagas/userWorker';
import * as actions from '../actions';
import { doSearchHistoricalFlightLog } from './historical/doSearchHistoricalFlightLog';
import { doUploadHistoricalFlightLog } from './historical/doUploadHistoricalFlightLog';
import { collectionTriggers, doRetrieveLocalFlightLogFiles } from './missions/doRetrieveLocalFlightLogFiles';
import { doStartingDummyFlightLogging } from './missions/doStartingDummyFlightLogging';
import { doSyncingFlightLogs } from './mode/doSyncingFlightLogs';
import {
  resumeFlightLoggingMode,
  startFlightLoggingMode,
  stopBackgroundService,
  stopFlightLoggingMode,
} from './mode/switchMode';
import { doFlightLogSync } from './sending/uploadFlightLogs';

export function* sortieFlightLogsRoot() {
  yield* takeInSequence(
    collectionTriggers.map(({ type }) => type),
    userWorker({ doRetrieveLocalFlightLogFiles }),
  );
  yield* takeInSequence([uploadMissionDone.type, actions.syncFlightLogs.type], userWorker({ doFlightLogSync }));
  yield* takeEvery(startingDummyFlightLogging, userWorker({ doStartingDummyFlightLogging }));
}

export function* flightLoggingRoot() {
  yield* takeLatest(actions.startFlightLogging, userWorker({ startFlightLoggingMode }));
  yield* takeEvery(actions.stopFlightLogging, userWorker({ stopFlightLoggingMode }));
  // A tick is skipped while a run is under way, so that an upload may take longer than the interval.
  yield* takeLeading(actions.runFlightLogSync, userWorker({ doSyncingFlightLogs }));
  yield* takeEvery([logoutUser.type, userChanged.type], stopBackgroundService);
  yield* takeLatest(actions.navToFlightLogModeScreen, () => navigate('flightLogging'));
  yield* fork(resumeFlightLoggingMode);
}

export function* historicalFlightsRoot() {
  yield* takeLatest(actions.navToHistoricalFlightScreen, () => navigate('historicalFlight'));
  yield* takeLatest(actions.searchHistoricalFlightLog, userWorker({ doSearchHistoricalFlightLog }));
  yield* takeLatest(
    actions.uploadHistoricalFlight,
    userWorker({ doUploadHistoricalFlightLog }, { context: 'uploading bulk flight logs' }),
  );
}
