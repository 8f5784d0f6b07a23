import { call, delay, race } from 'typed-redux-saga';
import { CustomErrorName } from '@/core/constants/errorNames';
import { API_REQUEST_TIMEOUT } from '@/core/constants/requests';
import { AerowyndError } from '@/core/errors';

type Options = {
  /** In milliseconds. */
  limit?: number;
  /** The message of the error when the limit has passed. */
  late?: string;
};

/** Makes a server call with a time limit. When that has passed, the call is aborted. */
export function* callServer<T>(
  request: () => Promise<T>,
  { limit = API_REQUEST_TIMEOUT, late = CustomErrorName.TIMEOUT }: Options = {},
) {
  const first = yield* race({ reply: call(request), late: delay(limit) });
  if (first.late) throw new AerowyndError(late);
  return first.reply as T;
}
