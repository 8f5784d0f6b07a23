import { call, put } from 'typed-redux-saga';
import { fetchNotams } from '@/api/missions';
import { logException } from '@/core/logging';
import { startMissionDetailsLoadingNotams, stopMissionDetailsLoadingNotams } from '@/features/asyncState/actions';
import { updateMissionNotamsLoadingStatus } from '@/features/missionDetails/actions/screen';
import {
  addAdditionalDataMissionException,
  type fetchMissionAdditionalNotams,
  updateAdditionalDataMissionNotams,
} from '@/features/missions/actions/list';
import { isServerId } from '@/features/missions/rules/ids';
import { callPlatform } from '@/store/sagas/callPlatform';
import { handleErrorCode } from '@/store/sagas/handleErrorCode';
import { withLogoutRace } from '@/store/sagas/withLogoutRace';
import { isLocationInvalid, isLoginMissing, NOT_SETUP } from '../rules/notamFailures';
import { SEARCH_FAILED } from '../types';
import { markLoginMissing } from './markLoginMissing';

const LATE = 'Get mission NOTAMs timeout';

function* recordFailure(missionId: number, error: unknown) {
  yield* call(logException, error, 'SAGA:doFetchMissionAdditionalNotams');
  const isLate = error instanceof Error && error.message === LATE;
  const isInvalid = isLocationInvalid(error);
  let errorCode = isInvalid ? 'UNSUCCESSFUL' : SEARCH_FAILED;
  if (isLoginMissing(error)) {
    errorCode = NOT_SETUP;
    yield* markLoginMissing(error);
  }
  if (isLate || isInvalid) yield* put(updateAdditionalDataMissionNotams(missionId, []));
  yield* put(updateMissionNotamsLoadingStatus(false, errorCode));
  yield* put(addAdditionalDataMissionException(missionId, String(error), new Date().toISOString()));
  yield* call(handleErrorCode, error);
}

/** Searches for the NOTAMs of an aerodrome. Without a code, clears the results. */
export const doFetchMissionAdditionalNotams = withLogoutRace(function* ({
  payload: { missionId, code },
}: ReturnType<typeof fetchMissionAdditionalNotams>) {
  if (!code || !isServerId(missionId)) {
    yield* put(updateAdditionalDataMissionNotams(missionId, []));
    return;
  }
  try {
    yield* put(startMissionDetailsLoadingNotams());
    yield* put(updateMissionNotamsLoadingStatus(true));
    const notams = yield* callPlatform((headers) => fetchNotams(headers, missionId, code), { late: LATE });
    yield* put(updateAdditionalDataMissionNotams(missionId, notams || []));
    yield* put(updateMissionNotamsLoadingStatus(false));
  } catch (error) {
    yield* recordFailure(missionId, error);
  } finally {
    yield* put(stopMissionDetailsLoadingNotams());
  }
});
