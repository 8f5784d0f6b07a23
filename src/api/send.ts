import type { AxiosRequestConfig } from 'axios';
import { CANCEL } from 'redux-saga';
import { handleHttpError } from '../core/logging';
import { apiClient } from './client';

/** Starts a call that a saga aborts when it loses a race. Its promise must be returned as it is. */
export const abortable = <T>(start: (signal: AbortSignal) => Promise<T>): Promise<T> => {
  const given = new AbortController();
  return Object.assign(start(given.signal), { [CANCEL]: () => given.abort() });
};

/** One call to the platform: answers with the reply's body; a failure is converted, reported under `name` and thrown. */
export const send = <T>(name: string, config: AxiosRequestConfig, client = apiClient): Promise<T> =>
  abortable((signal) =>
    client.request<T>({ ...config, signal }).then(
      ({ data }) => data,
      (failure) => {
        if (signal.aborted) throw failure;
        return handleHttpError(name)(failure);
      },
    ),
  );
