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

/** One server call against its time limit, and aborted when that has passed. */
export function* callServer<T>(
  request: () => Promise<T>,
  { limit = API_REQUEST_TIMEOUT, late = CustomErrorName.TIMEOUT }: Options = {},
) {
  const first = yield* race({ reply: call(request), late: delay(limit) });
  if (first.late) throw new AerowyndError(late);
  return first.reply as T;
}
