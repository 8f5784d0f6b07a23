import { omit } from 'es-toolkit';
import { call, put, select } from 'typed-redux-saga';
import { getRequestHeaders } from '@/api/headers';
import { postInFieldMaintenance } from '@/api/maintenance';
import { fetchMission } from '@/api/missions';
import { AerowyndError, Severity } from '@/core/errors';
import { logMessage, serializeError } from '@/core/logging';
import { startInFieldMaintenanceLoading, stopInFieldMaintenanceLoading } from '@/features/asyncState/actions';
import { tell } from '@/features/attachments/sagas/tell';
import { getNetworkConnected } from '@/features/device/selectors';
import { FETCH_MISSION_LIMIT } from '@/features/missionSync/sagas/merge/fetchMissionById';
import { writeState } from '@/features/missionSync/sagas/writeState';
import { isServerId } from '@/features/missions/rules/ids';
import type { RootState } from '@/store/rootState';
import { callServer } from '@/store/sagas/callServer';
import { handleErrorCode } from '@/store/sagas/handleErrorCode';
import { runOnce } from '@/store/sagas/runOnce';
import { withLogoutRace } from '@/store/sagas/withLogoutRace';
import {
  postSingleInFieldMaintenanceFailed,
  postSingleInFieldMaintenanceSuccess,
  startPostSingleInFieldMaintenance,
} from '../actions';
import { findLogOf } from '../rules/logs';
import { getPendingInFieldMaintenanceActivities } from '../selectors';

const NO_REPLY = 'Post single in field maintenance timeout';

/** The record, if it can go now. That of a mission made on the device waits for the mission's id. */
const getSendable = (state: RootState, requestTime: string) => {
  const record = getPendingInFieldMaintenanceActivities(state).find((one) => one.requestTime === requestTime);
  if (!record || !isServerId(record.missionId) || !getNetworkConnected(state)) return undefined;
  return { ...record, missionId: record.missionId };
};

/** The server knows no repeat, so only its mission tells whether an earlier post has arrived. */
function* settleIfArrived(requestTime: string) {
  const headers = yield* call(getRequestHeaders);
  const record = yield* select(getSendable, requestTime);
  if (!record) return;
  const mission = yield* callServer(() => fetchMission(record.missionId, headers), { limit: FETCH_MISSION_LIMIT });
  if (!mission) throw new AerowyndError('The server sent no mission');
  const log = findLogOf(mission.maintenanceLogs, record);
  if (log) yield* put(postSingleInFieldMaintenanceSuccess(record.missionId, log, requestTime));
}

function* post(requestTime: string) {
  const headers = yield* call(getRequestHeaders);
  const record = yield* select(getSendable, requestTime);
  if (!record) return;
  yield* put(startPostSingleInFieldMaintenance());
  const body = omit(record, ['missionId', 'dirty']);
  const log = yield* callServer(() => postInFieldMaintenance(record.missionId, body, headers), { late: NO_REPLY });
  if (!log) throw new AerowyndError(NO_REPLY);
  yield* put(postSingleInFieldMaintenanceSuccess(record.missionId, log, requestTime));
}

function* report(failure: unknown) {
  yield* call(logMessage, failure, Severity.Warning);
  // The text is stored, and a client's error holds the request with its token.
  const details = failure instanceof Error ? serializeError(failure) : String(failure);
  yield* put(postSingleInFieldMaintenanceFailed(JSON.stringify(details)));
  yield* call(handleErrorCode, failure);
  yield* call(tell, 'Failing to post the in-field maintenance', 'Please check the settings and try again');
}

function* send(requestTime: string, isNew: boolean) {
  try {
    yield* call(writeState);
    if (!(yield* select(getSendable, requestTime))) return;
    yield* put(startInFieldMaintenanceLoading());
    if (!isNew) yield* call(settleIfArrived, requestTime);
    yield* call(post, requestTime);
    yield* call(writeState);
  } catch (failure) {
    yield* call(report, failure);
  } finally {
    yield* put(stopInFieldMaintenanceLoading());
  }
}

/**
 * Brings one record to the server, once. `isNew` says that it cannot have been sent before. The look at the mission
 * belongs to the record's own run: one taken before would miss a post that was on its way. Never throws.
 */
export function* doPostSingleInFieldMaintenance(requestTime: string, { isNew = false } = {}) {
  yield* runOnce(
    `maintenance ${requestTime}`,
    () => call(withLogoutRace(send), requestTime, isNew),
    function* () {
      return Boolean(yield* select(getSendable, requestTime));
    },
  );
}
