import { omit } from 'es-toolkit';
import { crashReporter } from '@/platform/crashReporter';
import {
  AerowyndError,
  ApiError,
  convertFileTransferError,
  convertHttpError,
  type FileTransferReply,
  type NormalizedError,
  normalizeError,
  type Severity,
} from './errors';
import { isDeviceCurrentlyOnline } from './network';

type Details = Record<string, unknown>;

const asText = (value: unknown): string => {
  try {
    return String(JSON.stringify(value));
  } catch {
    return String(value); // the value contains itself
  }
};

/** Fields in which the errors of the HTTP clients keep tokens and reply bodies: these stay on the device. */
const PRIVATE_FIELDS = ['config', 'request', 'response', 'data', 'bodyText'];

/** A plain record of an error for crash reports. */
export const serializeError = (error: Error): Details => {
  const { name, message, stack } = error;
  return omit({ ...error, name, message, stack } as Details, PRIVATE_FIELDS);
};

export const logKnownIssue = (error: Error, context: string, extra: Details = {}) => {
  const { name, message, type, status, code } = error as Error & Details;
  const known = Object.entries({ name, message, type, status, code }).filter(([, value]) => value !== undefined);
  const stack = error.stack?.split('\n').slice(0, 10).join('\n');
  crashReporter.addBreadcrumb({
    category: 'known-issue',
    level: 'warning',
    message: `${context}: ${message}`,
    data: { ...extra, ...Object.fromEntries(known), ...(stack ? { stack } : {}), OV_context: context },
  });
};

const capture = (error: Error, context: string) =>
  crashReporter.captureException(error, {
    tags: { OV_context: context },
    extra: { ...serializeError(error), OV_context: context },
  });

/** Reports a failure. Without a reply because the device is offline, it is only noted beside later reports. */
export const logException = (failure: unknown, context: string) => {
  const error =
    failure instanceof Error ? failure : new AerowyndError(typeof failure === 'string' ? failure : asText(failure));
  if (!(error instanceof ApiError) || error.type !== 'request') {
    capture(error, context);
    return;
  }
  isDeviceCurrentlyOnline()
    .catch(() => true)
    .then((online) => (online ? capture(error, context) : logKnownIssue(error, context)))
    .catch(() => capture(error, context));
};

export const logMessage = (value: unknown, severity: Severity) =>
  crashReporter.captureMessage(
    value instanceof Error ? `${value.name} : ${value.message}\n ${value.stack}` : asText(value),
    severity,
  );

export const handleHttpError =
  (tag: string) =>
  (failure: unknown): never => {
    const error = convertHttpError(failure);
    logException(error, tag);
    throw error;
  };

/** @public For a transfer whose caller does not report the failure itself. */
export const handleFileTransferError =
  (tag: string) =>
  async (reply: FileTransferReply): Promise<never> => {
    const error = await convertFileTransferError(reply);
    logException(error, tag);
    throw error;
  };

/** Trace hooks of the long-running sagas; they record nothing. */
export const debugTrace = (_area: string, _event: string, _details?: Details) => {};
/** @public */
export const debugTraceError = (_area: string, _event: string, failure: unknown, _details?: Details): NormalizedError =>
  normalizeError(failure);

export const DEBUG_CONFIG = {
  LOGGING_ENABLED: false,
  CONSOLE: true,
  LEVELS: { log: true, warn: true, error: true, debug: true, info: true },
};

type Level = keyof typeof DEBUG_CONFIG.LEVELS;
const logAt =
  (level: Level) =>
  (...values: unknown[]) => {
    const { LOGGING_ENABLED, CONSOLE, LEVELS } = DEBUG_CONFIG;
    if (LOGGING_ENABLED && CONSOLE && LEVELS[level]) console[level](...values);
  };

export const debugLog = {
  log: logAt('log'),
  warn: logAt('warn'),
  error: logAt('error'),
  debug: logAt('debug'),
  info: logAt('info'),
};
