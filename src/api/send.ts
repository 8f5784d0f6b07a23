import { AxiosError, type AxiosRequestConfig } from 'axios';
import { isPlainObject } from 'es-toolkit';
import { CANCEL } from 'redux-saga';
import { handleHttpError } from '@/core/logging';
import { apiClient } from './client';

/** Starts a call that a saga aborts when it loses a race. Its promise must be returned as it is. */
export const abortable = <T>(start: (signal: AbortSignal) => Promise<T>): Promise<T> => {
  const given = new AbortController();
  return Object.assign(start(given.signal), { [CANCEL]: () => given.abort() });
};

type Options = {
  client?: typeof apiClient;
  /** Whether a body is of the kind that was asked for. An empty one is left to the caller. */
  isReply?: (body: unknown) => boolean;
};

const isWebPage = (body: unknown) => typeof body === 'string' && /^\s*<(!doctype )?html/i.test(body);

const isRecordList = (body: unknown) => Array.isArray(body) && body.every(isPlainObject);

/** One call to the platform: answers with the reply's body; a failure is converted, reported under `name` and thrown. */
export const send = <T>(
  name: string,
  config: AxiosRequestConfig,
  { client = apiClient, isReply = () => true }: Options = {},
): Promise<T> =>
  abortable((signal) =>
    client
      .request<T>({ ...config, signal })
      .then(({ data, request = {} }) => {
        // What stands between the device and the platform may answer in its place, and with a status of success.
        if (isWebPage(data) || (data && !isReply(data)))
          throw new AxiosError('The reply could not be read', undefined, undefined, request);
        return data;
      })
      .catch((failure) => {
        if (signal.aborted) throw failure;
        return handleHttpError(name)(failure);
      }),
  );

export const sendList = <T>(name: string, config: AxiosRequestConfig) =>
  send<T[]>(name, config, { isReply: isRecordList });
