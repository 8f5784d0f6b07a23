import { call, put, select } from 'typed-redux-saga';
import { getRequestHeaders } from '../../../api/headers';
import { getOrvaneRelease } from '../../../api/settings';
import { startSettingsIsDownloading, stopSettingsIsDownloading } from '../../asyncState/actions';
import { getNetworkConnected } from '../../device/selectors';
import { updateOrvaneReleaseInfo } from '../actions';

const NOT_FROM_CACHE = { 'Cache-Control': 'no-cache, no-store, must-revalidate' };

export function* doFetchOrvaneRelease() {
  if (!(yield* select(getNetworkConnected))) return;
  yield* put(startSettingsIsDownloading());
  try {
    const headers = yield* call(getRequestHeaders);
    yield* put(updateOrvaneReleaseInfo(yield* call(getOrvaneRelease, { ...headers, ...NOT_FROM_CACHE })));
  } finally {
    yield* put(stopSettingsIsDownloading());
  }
}
