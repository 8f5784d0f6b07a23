import type { AxiosRequestConfig } from 'axios';
import { CANCEL } from 'redux-saga';
import { handleHttpError } from '../core/logging';
import { apiClient } from './client';

/**
 * One call to the platform: answers with the reply's body; a failure is converted, reported under the operation's name
 * and thrown. Return its promise as it is: a saga that loses a race aborts the request through it.
 */
export const send = <T>(name: string, config: AxiosRequestConfig): Promise<T> => {
  const given = new AbortController();
  const reply = apiClient.request<T>({ ...config, signal: given.signal }).then(
    ({ data }) => data,
    (failure) => {
      if (given.signal.aborted) throw failure;
      return handleHttpError(name)(failure);
    },
  );
  return Object.assign(reply, { [CANCEL]: () => given.abort() });
};
