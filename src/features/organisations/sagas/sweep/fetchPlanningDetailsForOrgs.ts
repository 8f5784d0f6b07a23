import { call, delay, put, race, type SagaGenerator } from 'typed-redux-saga';
import { getRequestHeaders } from '@/api/headers';
import { fetchMissionPlanningDetails } from '@/api/missionPlanning';
import { API_REQUEST_TIMEOUT } from '@/core/constants/requests';
import { AerowyndError, type NormalizedError, normalizeError } from '@/core/errors';
import { logException } from '@/core/logging';
import { noteRequestAborted, noteRequestSettled, noteRequestStarted } from '@/core/syncDiagnostics';
import { mergeMissionPlanningDetailsForOrgs } from '@/features/planMission/actions/organisation';
import type { MissionPlanningDetails } from '@/features/planMission/types';
import { handleErrorCode } from '@/store/sagas/handleErrorCode';

/** Milliseconds for the device to close a request that was given up. */
const ABORT_SETTLE_MS = 50;
const LABEL = 'missionPlanning';

function* request(orgIds: number[], limit: number): SagaGenerator<{ details?: MissionPlanningDetails[]; late?: true }> {
  let end = 'aborted';
  noteRequestStarted(LABEL, orgIds);
  try {
    const headers = yield* call(getRequestHeaders);
    const reply = yield* race({ details: call(fetchMissionPlanningDetails, headers, orgIds), late: delay(limit) });
    if (!reply.late) end = 'answered';
    return reply;
  } catch (failure) {
    end = 'failed';
    throw failure;
  } finally {
    noteRequestSettled(LABEL, end, orgIds);
    if (end === 'aborted') noteRequestAborted(LABEL, orgIds);
  }
}

/** Fetches the planning details of these organisations in one request. Returns the error if that fails. */
export function* fetchPlanningDetailsForOrgs(
  orgIds: number[],
  limit = API_REQUEST_TIMEOUT,
  isReported = true,
): SagaGenerator<NormalizedError | undefined> {
  try {
    const { details, late } = yield* call(request, orgIds, limit);
    if (late) {
      yield* delay(ABORT_SETTLE_MS);
      throw new AerowyndError('Get mission planning details timeout');
    }
    if (!details) throw new AerowyndError('Get mission planning details returned no data');
    yield* put(mergeMissionPlanningDetailsForOrgs(orgIds, details));
    return undefined;
  } catch (failure) {
    if (isReported) yield* call(logException, failure, `SAGA:fetchPlanningDetailsForOrgs:${orgIds.join(',')}`);
    yield* call(handleErrorCode, failure);
    return normalizeError(failure);
  }
}
