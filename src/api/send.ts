import { AxiosError, type AxiosRequestConfig } from 'axios';
import { isPlainObject } from 'es-toolkit';
import { CANCEL } from 'redux-saga';
import { SessionRefusedError } from '@/core/errors';
import { handleHttpError, logException } from '@/core/logging';
import { apiClient } from './client';
import { isRecordList, orEmpty, type ReplyCheck } from './replies';

/**
 * Starts a call that a saga aborts when it loses a race. Return its promise as it is, because that carries the way to
 * abort.
 */
export const abortable = <T>(start: (signal: AbortSignal) => Promise<T>): Promise<T> => {
  const given = new AbortController();
  return Object.assign(start(given.signal), { [CANCEL]: () => given.abort() });
};

type Options<T> = {
  client?: typeof apiClient;
  /** A body for which it returns false counts as no reply. */
  isReply?: ReplyCheck;
  /** Converts an accepted body for the caller. */
  read?: (body: T) => T;
  /** Whether the reply is markup. Then only `isReply` can tell it from the login page of a Wi-Fi network. */
  isMarkup?: boolean;
  /**
   * Whether the app sends the request by itself. Once the user has chosen manual mode, its refusal does not open the
   * verification screen.
   */
  isBackground?: boolean;
};

const isWebPage = (body: unknown) => typeof body === 'string' && body.trimStart().startsWith('<');

/** Calls the platform and returns the reply's body. A failure is converted, reported under `name` and thrown. */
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

/** Calls the platform for a list of records. Other entries are reported and left out. */
export const sendList = <T>(
  name: string,
  config: AxiosRequestConfig,
  { isReply = orEmpty(isRecordList), isBackground }: Pick<Options<T[]>, 'isReply' | 'isBackground'> = {},
) => send<T[]>(name, config, { isReply, isBackground, read: (list) => withoutStrays(name, list) });
