import { put, select } from 'typed-redux-saga';
import { getOrvaneRelease } from '@/api/settings';
import { startSettingsIsDownloading, stopSettingsIsDownloading } from '@/features/asyncState/actions';
import { getNetworkConnected } from '@/features/device/selectors';
import { callPlatform } from '@/store/sagas/callPlatform';
import { updateOrvaneReleaseInfo } from '../actions';

const NOT_FROM_CACHE = { 'Cache-Control': 'no-cache, no-store, must-revalidate' };
/** Milliseconds. Short, as the settings are covered meanwhile, and a crew needs them most on a bad connection. */
const LIMIT = 10000;

export function* doFetchOrvaneRelease() {
  if (!(yield* select(getNetworkConnected))) return;
  yield* put(startSettingsIsDownloading());
  try {
    const releases = yield* callPlatform((headers) => getOrvaneRelease({ ...headers, ...NOT_FROM_CACHE }), {
      limit: LIMIT,
    });
    yield* put(updateOrvaneReleaseInfo(releases));
  } finally {
    yield* put(stopSettingsIsDownloading());
  }
}
