import { call } from 'typed-redux-saga';
import { getRequestHeaders, type RequestHeaders } from '@/api/headers';
import { callServer } from './callServer';

/** Like `callServer`, but with the request headers of the user who is signed in now. */
export function* callPlatform<T>(
  request: (headers: RequestHeaders) => Promise<T>,
  options?: Parameters<typeof callServer>[1],
) {
  const headers = yield* call(getRequestHeaders);
  return yield* callServer(() => request(headers), options);
}
