import { call, delay, put, select } from 'typed-redux-saga';
import { logException } from '@/core/logging';
import { startFlightLoggingLoading, stopFlightLoggingLoading } from '@/features/asyncState/actions';
import { getNetworkConnected } from '@/features/device/selectors';
import { uploadMissionDone } from '@/features/missions/actions/sync';
import { getPresentMissionId } from '@/features/missions/selectors/results';
import type { MissionId } from '@/features/missions/types';
import { handleErrorCode } from '@/store/sagas/handleErrorCode';
import { type syncFlightLogs, updateFlightLogMessage } from '../../actions';
import { type FlightLog, FlightLogMessage } from '../../types';
import { checkThenUpload } from './checkThenUpload';
import { getSendableFlightLogs } from './places';

const MESSAGE_TIME = 3000;

/** Uploads the logs of one mission, or all. Ends only after its message has been shown for a while. */
function* uploadFlightLogs(missionId?: MissionId | null) {
  const wanted = yield* select(getPresentMissionId, missionId);
  const isWanted = (log: FlightLog) => wanted === undefined || log.missionId === wanted;
  if (!(yield* select(getNetworkConnected)) || !(yield* select(getSendableFlightLogs)).some(isWanted)) return;

  yield* put(startFlightLoggingLoading());
  yield* put(updateFlightLogMessage(FlightLogMessage.UPLOADING));
  try {
    const isAllSent = yield* call(checkThenUpload, isWanted);
    yield* put(updateFlightLogMessage(isAllSent ? FlightLogMessage.SUCCESS : FlightLogMessage.FAIL));
  } catch (failure) {
    const context = wanted ? 'Uploading sortie flight log error' : 'SAGA:uploadFlightLogs - Uploading flight log error';
    yield* call(logException, failure, context);
    yield* put(updateFlightLogMessage(FlightLogMessage.FAIL));
    yield* call(handleErrorCode, failure);
  }
  yield* delay(MESSAGE_TIME);
}

export function* doFlightLogSync(action: ReturnType<typeof uploadMissionDone | typeof syncFlightLogs>) {
  try {
    yield* call(
      uploadFlightLogs,
      uploadMissionDone.match(action) ? action.payload.displayableMission.id : action.payload.missionId,
    );
  } finally {
    yield* put(stopFlightLoggingLoading());
    yield* put(updateFlightLogMessage(null));
  }
}
