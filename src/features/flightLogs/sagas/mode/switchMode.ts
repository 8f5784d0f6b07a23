import { buffers, eventChannel } from 'redux-saga';
import { call, put, select, take } from 'typed-redux-saga';
import { app } from '@/core/app';
import { logException } from '@/core/logging';
import { appState } from '@/platform/appState';
import { backgroundTask } from '@/platform/backgroundTask';
import { runFlightLogSync, setupFlightLoggingTask } from '../../actions';
import { getIsDeviceLogging } from '../../selectors';
import { mayCollectLogs } from '../../service/logFiles';
import { doOrganisationFlightLogUpload } from './doOrganisationFlightLogUpload';

const TASK = {
  name: 'Aerowynd',
  title: 'Aerowynd Orvane',
  text: 'Background flight log sync is running',
  color: '#007DD5',
  interval: 30000,
};

/** A refusal is made good when the app next comes to the front. */
const startBackgroundGeneratorTaskService = () =>
  backgroundTask.start(TASK, () => app.dispatch(runFlightLogSync())).catch(() => {});

export function* stopBackgroundService() {
  try {
    yield* call(backgroundTask.stop);
  } catch (failure) {
    yield* call(logException, failure, 'stop flight logging mode');
  }
}

export function* startFlightLoggingMode() {
  try {
    if (!(yield* call(mayCollectLogs))) return;
    yield* put(setupFlightLoggingTask());
    yield* call(startBackgroundGeneratorTaskService);
  } catch (failure) {
    yield* call(logException, failure, 'start flight logging mode');
  }
}

export function* stopFlightLoggingMode() {
  yield* call(stopBackgroundService);
  yield* call(doOrganisationFlightLogUpload);
}

/**
 * The mode outlives the app, its task does not. It is taken up at the start and at every return to the front, since the
 * system starts it only there, and the access to the files may have been given meanwhile.
 */
export function* resumeFlightLoggingMode() {
  const returns = eventChannel<true>(
    (emit) => appState.watch((state) => state === 'active' && emit(true)),
    buffers.sliding(1),
  );
  try {
    while (true) {
      // Older systems would also start it in an app that runs for a message alone, and ends a moment later.
      const isInFront = appState.current() === 'active';
      const mayRun = isInFront && (yield* select(getIsDeviceLogging)) && (yield* call(mayCollectLogs));
      if (mayRun && (yield* select(getIsDeviceLogging))) yield* call(startBackgroundGeneratorTaskService);
      yield* take(returns);
    }
  } finally {
    returns.close();
  }
}
