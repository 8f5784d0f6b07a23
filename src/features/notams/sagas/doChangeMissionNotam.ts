import { isNotNil } from 'es-toolkit';
import { call, delay, put, select, spawn } from 'typed-redux-saga';
import { getRequestHeaders, type RequestHeaders } from '@/api/headers';
import { addMissionNotam, fetchMission, removeMissionNotam } from '@/api/missions';
import { logException } from '@/core/logging';
import { getNetworkConnected } from '@/features/device/selectors';
import { getMissionById } from '@/features/missions/selectors/list';
import { callServer } from '@/store/sagas/callServer';
import {
  type changeMissionNotam,
  notamChangeFailed,
  notamChangeSucceeded,
  notamRowSettled,
  replaceMissionNotams,
} from '../actions';
import { isSameNotam } from '../rules/identity';
import { describeNotamError, getNotamFailure } from '../rules/notamFailures';
import { NOTAM_CHANGE_TIMEOUT_MESSAGE, NotamFailure, type NotamId } from '../types';
import { markLoginMissing } from './markLoginMissing';
import { waitForMissionUpdates } from './waits';

type Change = ReturnType<typeof changeMissionNotam>;

export const NOTAM_ROW_SETTLE_MS = 600;

export function* doSettleNotamRow(missionId: number, notam: NotamId) {
  yield* delay(NOTAM_ROW_SETTLE_MS);
  yield* put(notamRowSettled(missionId, notam));
}

function* doReloadMissionNotams(missionId: number, headers: RequestHeaders) {
  try {
    const mission = yield* callServer(() => fetchMission(missionId, headers));
    if (mission) yield* put(replaceMissionNotams(missionId, mission.notams ?? []));
  } catch (failure) {
    yield* call(logException, failure, 'SAGA:doReloadMissionNotams');
  }
}

function* isShownByMission({ missionId, change, notam }: Change['payload']) {
  const listed = yield* select(getMissionById, missionId);
  if (!listed) return false;
  return (listed.notams ?? []).some((held) => isSameNotam(held, notam)) === (change === 'add');
}

function* sendChange({ missionId, change, notam }: Change['payload'], headers: RequestHeaders) {
  const send = change === 'add' ? addMissionNotam : removeMissionNotam;
  const reply = yield* callServer(() => send(headers, missionId, notam), { late: NOTAM_CHANGE_TIMEOUT_MESSAGE });
  if (Array.isArray(reply)) yield* put(replaceMissionNotams(missionId, reply.filter(isNotNil)));
  else yield* call(doReloadMissionNotams, missionId, headers);
}

export function* doChangeMissionNotam({ payload }: Change) {
  const { missionId, change, notam } = payload;
  if (!(yield* select(getNetworkConnected))) {
    yield* put(notamChangeFailed(missionId, change, notam, NotamFailure.NO_RESPONSE));
    return;
  }
  let headers: RequestHeaders | undefined;
  try {
    headers = yield* call(getRequestHeaders);
    yield* call(waitForMissionUpdates, missionId);
    if (!(yield* isShownByMission(payload))) yield* sendChange(payload, headers);
  } catch (error) {
    yield* call(logException, error, `SAGA:doChangeMissionNotam - ${change} ${notam.id} on mission ${missionId}`);
    const failure = getNotamFailure(error);
    if (failure === NotamFailure.CREDENTIALS) yield* markLoginMissing(error);
    // If no reply came, the change may still have arrived. The mission on the server tells.
    const mayHaveArrived = failure === NotamFailure.NO_RESPONSE;
    if (mayHaveArrived && headers) yield* call(doReloadMissionNotams, missionId, headers);
    if (!mayHaveArrived || !(yield* isShownByMission(payload))) {
      yield* put(notamChangeFailed(missionId, change, notam, failure, describeNotamError(error)));
      return;
    }
  }
  yield* put(notamChangeSucceeded(missionId, notam));
  yield* spawn(doSettleNotamRow, missionId, notam);
}
