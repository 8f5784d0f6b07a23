import { AxiosError, type AxiosRequestConfig } from 'axios';
import { isPlainObject } from 'es-toolkit';
import { CANCEL } from 'redux-saga';
import { SessionRefusedError } from '@/core/errors';
import { handleHttpError, logException } from '@/core/logging';
import { apiClient } from './client';
import { isRecordList, orEmpty, type ReplyCheck } from './replies';

/** Starts a call that a saga aborts when it loses a race. Its promise must be returned as it is. */
export const abortable = <T>(start: (signal: AbortSignal) => Promise<T>): Promise<T> => {
  const given = new AbortController();
  return Object.assign(start(given.signal), { [CANCEL]: () => given.abort() });
};

type Options<T> = {
  client?: typeof apiClient;
  /** A body that fails it counts as no reply. */
  isReply?: ReplyCheck;
  /** Makes of an accepted body what the caller gets. */
  read?: (body: T) => T;
  /** The reply is markup, so that `isReply` alone must tell it from a portal's page. */
  isMarkup?: boolean;
  /** The app asks by itself. Once the user has chosen manual mode, a refusal does not open the verification screen. */
  isBackground?: boolean;
};

const isWebPage = (body: unknown) => typeof body === 'string' && body.trimStart().startsWith('<');

/** One call to the platform: answers with the reply's body; a failure is converted, reported under `name` and thrown. */
export const send = <T>(
  name: string,
  config: AxiosRequestConfig,
  { client = apiClient, isReply = () => true, read = (body) => body, isMarkup, isBackground }: Options<T> = {},
): Promise<T> =>
  abortable((signal) =>
    client
      .request<T>({ ...config, signal, ...{ isBackground } })
      .then(({ data, request = {} }) => {
        if ((!isMarkup && isWebPage(data)) || !isReply(data))
          throw new AxiosError('The reply could not be read', undefined, undefined, request);
        return read(data);
      })
      .catch((failure) => {
        if (signal.aborted) throw failure;
        return handleHttpError(name)(failure);
      })
      .catch((failure) => {
        throw failure instanceof SessionRefusedError ? Object.assign(failure, { isBackground }) : failure;
      }),
  );

const withoutStrays = <T>(name: string, list: T[]) => {
  if (!list || list.every(isPlainObject)) return list;
  logException('The list holds an entry that is no record', name);
  return list.filter(isPlainObject);
};

/** For a call that answers with a list of records. Other entries are reported and left out. */
export const sendList = <T>(
  name: string,
  config: AxiosRequestConfig,
  { isReply = orEmpty(isRecordList), isBackground }: Pick<Options<T[]>, 'isReply' | 'isBackground'> = {},
) => send<T[]>(name, config, { isReply, isBackground, read: (list) => withoutStrays(name, list) });
