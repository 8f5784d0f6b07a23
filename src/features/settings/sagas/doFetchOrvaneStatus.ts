import { call, put, select } from 'typed-redux-saga';
import { getRequestHeaders } from '@/api/headers';
import { getOrvaneStatus } from '@/api/settings';
import { getNetworkConnected } from '@/features/device/selectors';
import { updateOrvaneStatusResponse } from '../actions';

export function* doFetchOrvaneStatus() {
  if (!(yield* select(getNetworkConnected))) return;
  const headers = yield* call(getRequestHeaders);
  yield* put(updateOrvaneStatusResponse(yield* call(getOrvaneStatus, headers)));
}
