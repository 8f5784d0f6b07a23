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

/**
 * The record, if it can be sent now. If its mission was made on the device, it has to wait for the mission's server
 * id.
 */
const getSendable = (state: RootState, requestTime: string) => {
  const record = getPendingInFieldMaintenanceActivities(state).find((one) => one.requestTime === requestTime);
  if (!record || !isServerId(record.missionId) || !getNetworkConnected(state)) return undefined;
  return { ...record, missionId: record.missionId };
};

/**
 * Checks whether an earlier attempt has arrived. The server does not recognise a record that is sent twice, so the
 * mission is fetched to look for its log.
 */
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
  // Use `serializeError`, because the text is stored: a request's error also contains the access token.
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
 * Sends one record, and only once: unless it `isNew`, its mission is first checked for an earlier attempt. The check
 * is part of this run, so that it cannot miss a post that is still on its way. Never throws.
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
