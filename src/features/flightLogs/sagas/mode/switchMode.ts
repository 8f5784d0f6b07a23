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

/** If the system refuses to start the task, it is started when the app next comes to the foreground. */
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
 * Starts the background task again whenever the app comes to the foreground while flight-logging mode is on. The task
 * ends with the app, and the system allows its start only in the foreground.
 */
export function* resumeFlightLoggingMode() {
  const returns = eventChannel<true>(
    (emit) => appState.watch((state) => state === 'active' && emit(true)),
    buffers.sliding(1),
  );
  try {
    while (true) {
      // Older systems would also start the task in an app that only runs to receive a message and ends a moment later.
      const isInFront = appState.current() === 'active';
      const mayRun = isInFront && (yield* select(getIsDeviceLogging)) && (yield* call(mayCollectLogs));
      if (mayRun && (yield* select(getIsDeviceLogging))) yield* call(startBackgroundGeneratorTaskService);
      yield* take(returns);
    }
  } finally {
    returns.close();
  }
}
