import { isPlainObject } from 'es-toolkit';
import { isPlatformApiUrl } from './config';

/** The base of the program's own errors. */
export class AerowyndError extends Error {}

type ApiErrorType = 'response' | 'request' | 'other' | 'upload';
type FieldErrors = Record<string, unknown>;

/**
 * A failed call to a server. `response`: the server has answered with a failure. `request`: no reply came. `other`:
 * the request was never sent.
 */
export class ApiError extends AerowyndError {
  constructor(
    message: string,
    readonly type: ApiErrorType,
    readonly data?: unknown,
    readonly status?: number,
  ) {
    super(message);
  }
}

/**
 * The platform has refused the user's token, or the issuer its renewal. Another service's 401 is a plain `ApiError`.
 */
export class SessionRefusedError extends ApiError {
  /** The request was made by the app itself, not by the user. */
  isBackground?: boolean;

  constructor(message: string, data?: unknown) {
    super(message, 'response', data, 401);
  }
}

/** The server refused single fields of what was sent. */
export class InvalidOperation extends AerowyndError {
  constructor(
    message: string,
    readonly code: string,
    readonly fields: FieldErrors,
  ) {
    super(message);
  }
}

/**
 * The message is an error name that sagas compare; `airspaceMessage` is the text for the user.
 * @public The checks store their outcome instead of throwing it.
 */
export class AirspaceCheckerNotAvailableError extends AerowyndError {
  constructor(
    message: string,
    readonly airspaceMessage: string,
  ) {
    super(message);
  }
}

export class NoOfflineWorkflowsError extends AerowyndError {
  override name = 'NoOfflineWorkflowsError';
}

export enum Severity {
  Fatal = 'fatal',
  Error = 'error',
  Warning = 'warning',
  Log = 'log',
  Info = 'info',
  Debug = 'debug',
}

export type NormalizedError = { status: number | null; message: string; reason: string | null; timestamp: string };

type Fields = Record<string, unknown>;
const asRecord = (value: unknown): Fields | undefined => {
  if (value instanceof Error || isPlainObject(value)) return value as unknown as Fields;
  if (typeof value !== 'string') return undefined;
  try {
    const parsed: unknown = JSON.parse(value);
    return isPlainObject(parsed) ? (parsed as Fields) : undefined;
  } catch {
    return undefined;
  }
};

const fieldErrorsOf = (body: Fields | undefined): FieldErrors | undefined => {
  const fields = asRecord(asRecord(body?.error)?.fields) ?? asRecord(body?.fields);
  return fields && Object.keys(fields).length > 0 ? fields : undefined;
};

/** Converts a reply with a failure status into an error. `whole` is used if the reply has no `body`. */
const convertReply = (message: string, url: string, status: number, body: unknown, whole: unknown = body) => {
  if (status === 401 && isPlatformApiUrl(url)) return new SessionRefusedError(message, body);
  if (status !== 400 && status !== 422) return new ApiError(message, 'response', body, status);
  const record = asRecord(body);
  const fields = fieldErrorsOf(record);
  if (fields) return new InvalidOperation(message, typeof record?.code === 'string' ? record.code : '', fields);
  return new ApiError(message, 'response', JSON.stringify(body || whole), status);
};

export const convertHttpError = (failure: unknown): ApiError | InvalidOperation => {
  const error = asRecord(failure) ?? {};
  const message = typeof error.message === 'string' ? error.message : String(failure);
  if (error.code === 'invalid_grant') return new SessionRefusedError(message);
  const response = asRecord(error.response);
  if (typeof response?.status !== 'number') return new ApiError(message, error.request ? 'request' : 'other');
  const { status, statusText, data } = response;
  const { baseURL = '', url = '' } = asRecord(error.config) ?? {};
  return convertReply(message, `${baseURL}${url}`, status, data, { status, statusText });
};

/** The reply of a file transfer whose status was not the one expected. */
export type FileTransferReply = { url: string; status: number; json: () => unknown; text: () => unknown };

export const convertFileTransferError = async (reply: FileTransferReply): Promise<ApiError | InvalidOperation> => {
  const body = await Promise.resolve()
    .then(reply.json)
    .catch(reply.text)
    .catch(() => undefined);
  return convertReply(`HTTP ${reply.status}`, reply.url, reply.status, body);
};

/** @public For an error of the HTTP client that `send` has not converted. */
export const getResponseStatus = (value: unknown): number | undefined => {
  const status = asRecord(asRecord(value)?.response)?.status;
  return typeof status === 'number' ? status : undefined;
};

/**
 * Returns the message of an error. Anything can be thrown: `otherwise` is returned for a value that is not an error.
 */
export const messageOf = (failure: unknown, otherwise?: string): string =>
  failure instanceof Error ? failure.message : (otherwise ?? String(failure));

const firstText = (...values: unknown[]): string | undefined =>
  values.find((value): value is string => typeof value === 'string' && value.trim() !== '');

export const normalizeError = (value: unknown): NormalizedError => {
  const error = typeof value === 'string' ? undefined : asRecord(value);
  const response = asRecord(error?.response);
  const body = asRecord(response?.data) ?? asRecord(error?.data);
  const status = [error?.status, response?.status, asRecord(error?.data)?.status].find(Number.isFinite);
  const spoken = firstText(body?.message, asRecord(body?.error)?.message, error?.message, value);
  return {
    status: (status as number | undefined) ?? null,
    message: spoken ?? (value === undefined || value === null ? 'Unknown error' : String(value)),
    reason: firstText(error?.code, body?.code, asRecord(body?.error)?.code, error?.type) ?? null,
    timestamp: new Date().toISOString(),
  };
};

export const SAVE_ERROR_MESSAGES = {
  network: (entity: string) => `The ${entity} couldn't be saved. Check your connection and try again.`,
  timeout: (entity: string) =>
    `The ${entity} couldn't be saved because the server took too long to respond. Try again.`,
  rejected: (entity: string) =>
    `The ${entity} couldn't be saved because some details weren't accepted. Check the ${entity} details and try again. If it keeps happening, contact support.`,
  sessionExpired: (entity: string) => `Your session has expired. Log in again to save the ${entity}.`,
  noPermission: (entity: string) =>
    `You don't have permission to save this ${entity} in this organisation. Ask your organisation admin for access.`,
  notFound: (entity: string) =>
    `The ${entity} couldn't be saved because something it uses no longer exists. Contact support.`,
  conflict: (entity: string) =>
    `The ${entity} couldn't be saved because it was changed somewhere else. Refresh and try again.`,
  tooLarge: (entity: string) => `The ${entity} couldn't be saved because it's too large. Simplify it and try again.`,
  tooManyRequests: (_entity: string) => 'Too many requests were sent. Wait a moment and try again.',
  serverProblem: (entity: string) =>
    `The ${entity} couldn't be saved because of a problem on our side. Try again later. If it keeps happening, contact support.`,
  unknown: (entity: string) => `The ${entity} couldn't be saved. Try again, and if it keeps happening contact support.`,
} as const;

const SAVE_ERROR_BY_STATUS: Record<number, keyof typeof SAVE_ERROR_MESSAGES> = {
  400: 'rejected',
  401: 'sessionExpired',
  403: 'noPermission',
  404: 'notFound',
  409: 'conflict',
  413: 'tooLarge',
  422: 'rejected',
  429: 'tooManyRequests',
};

export const getSaveErrorMessage = (failure: unknown, entity = 'mission'): string => {
  if (failure instanceof InvalidOperation) return SAVE_ERROR_MESSAGES.rejected(entity);
  const { status, message, reason } = normalizeError(failure);
  if (status === null) {
    const late = reason === 'ECONNABORTED' || /timeout|timed out/i.test(message);
    return late ? `${SAVE_ERROR_MESSAGES.timeout(entity)} (Timeout)` : SAVE_ERROR_MESSAGES.network(entity);
  }
  const kind = SAVE_ERROR_BY_STATUS[status] ?? (status >= 500 && status < 600 ? 'serverProblem' : 'unknown');
  const code = reason && /^[A-Z][A-Z0-9_]{1,40}$/.test(reason) ? ` · ${reason}` : '';
  return `${SAVE_ERROR_MESSAGES[kind](entity)} (Error ${status}${code})`;
};
