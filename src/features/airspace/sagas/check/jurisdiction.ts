import dayjs from 'dayjs';
import { call, put, select, spawn } from 'typed-redux-saga';
import type { RequestHeaders } from '@/api/headers';
import { fetchJurisdiction } from '@/api/missionPlanning';
import { CustomErrorName, StatusCode } from '@/core/constants/errorNames';
import { AerowyndError, ApiError } from '@/core/errors';
import { logException } from '@/core/logging';
import { getRefusal } from '@/features/missionSync/rules/refusals';
import { doFetchJurisdictionNotifications } from '@/features/notifications/sagas/doFetchJurisdictionNotifications';
import { callServer } from '@/store/sagas/callServer';
import { updateAirspaceJurisdiction, updateCachedJurisdiction, updateCurrentJurisdiction } from '../../actions';
import { type Checkpoint, toCachedJurisdiction } from '../../rules/check';
import { getAirspaceCheckParameters } from '../../selectors';

const statusOf = (failure: unknown) =>
  failure instanceof ApiError ? (getRefusal(failure) ?? failure.status) : undefined;

/** Fetches the jurisdiction at a point; undefined if the server knows none there. */
export function* queryJurisdictionByPoint(checkpoint: Checkpoint | undefined, headers: RequestHeaders) {
  try {
    const [longitude, latitude] = checkpoint?.geometry?.coordinates ?? [];
    if (longitude === undefined || latitude === undefined) throw new AerowyndError(CustomErrorName.INVALID_COORDINATES);
    const record = yield* callServer(() => fetchJurisdiction(latitude, longitude, headers));
    if (!record?.identifier) throw new AerowyndError(CustomErrorName.INVALID_JURISDICTION);
    yield* put(updateCachedJurisdiction(toCachedJurisdiction(record)));
    yield* put(updateAirspaceJurisdiction(record));
    return record;
  } catch (failure) {
    yield* call(logException, failure, 'SAGA:queryJurisdictionByPoint');
    if (statusOf(failure) !== StatusCode.NO_RESULT) throw failure;
    return undefined;
  }
}

function* findJurisdiction(checkpoint: Checkpoint | undefined, headers: RequestHeaders) {
  try {
    const record = yield* queryJurisdictionByPoint(checkpoint, headers);
    return record && toCachedJurisdiction(record);
  } catch {
    return undefined;
  }
}

/** Makes the checkpoint's jurisdiction the current one. If the look-up fails, there is no current jurisdiction. */
export function* lookUpJurisdiction(checkpoint: Checkpoint | undefined, headers: RequestHeaders) {
  const entry = yield* findJurisdiction(checkpoint, headers);
  if (entry) {
    const start = dayjs.utc((yield* select(getAirspaceCheckParameters))?.startTime || undefined);
    // Goes on if this run is cancelled: the next one finds the jurisdiction in the cache and does not ask again.
    yield* spawn(doFetchJurisdictionNotifications, entry.jurisdiction, start.toISOString());
  }
  yield* put(updateCurrentJurisdiction(entry?.jurisdiction));
  return entry;
}
