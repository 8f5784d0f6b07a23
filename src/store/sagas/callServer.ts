import type { ActionPattern } from 'redux-saga/effects';
import { call, delay, race, take } from 'typed-redux-saga';
import { CustomErrorName } from '@/core/constants/errorNames';
import { API_REQUEST_TIMEOUT } from '@/core/constants/requests';
import { AerowyndError } from '@/core/errors';

type Options = {
  /** In milliseconds. */
  limit?: number;
  /** The message of the error when the limit has passed. */
  late?: string;
  /** The action with which the user gives the call up. */
  cancel?: ActionPattern;
};

/** One server call against its time limit and, where the user can cancel, against that. The one that loses is aborted. */
export function* callServer<T>(
  request: () => Promise<T>,
  { limit = API_REQUEST_TIMEOUT, late = CustomErrorName.TIMEOUT, cancel = () => false }: Options = {},
) {
  const first = yield* race({ reply: call(request), late: delay(limit), cancelled: take(cancel) });
  if (first.late) throw new AerowyndError(late);
  if (first.cancelled) throw new AerowyndError(CustomErrorName.CANCELLED);
  return first.reply as T;
}
