import { attempt, isPlainObject } from 'es-toolkit';
import { InvalidOperation } from '@/core/errors';
import { NOTAM_CHANGE_TIMEOUT_MESSAGE, NotamFailure } from '../types';

type Fields = Record<string, unknown>;

/** The server's error code if it has no working login at the provider for this user. */
export const NOT_SETUP = 'NOT_SETUP';

const fieldsOf = (value: unknown): Fields => (typeof value === 'object' && value !== null ? (value as Fields) : {});

export const readErrorBody = (error: unknown): Fields => {
  const { data } = fieldsOf(error);
  const [, body] = typeof data === 'string' ? attempt((): unknown => JSON.parse(data)) : [null, data];
  return isPlainObject(body) ? body : {};
};

export const getFailedIntegration = (error: unknown): string | undefined => {
  const { integration } = readErrorBody(error);
  return typeof integration === 'string' && integration ? integration : undefined;
};

export const isLoginMissing = (error: unknown): boolean =>
  readErrorBody(error).code === NOT_SETUP || fieldsOf(error).code === NOT_SETUP;

export const isLocationInvalid = (error: unknown): boolean =>
  error instanceof InvalidOperation && fieldsOf(error.fields.location).code === 'Invalid';

const BY_STATUS: Record<number, NotamFailure> = {
  400: NotamFailure.INVALID_REQUEST,
  404: NotamFailure.NOT_FOUND,
  422: NotamFailure.REJECTED,
};

export const getNotamFailure = (error: unknown): NotamFailure => {
  const { message, type, status } = fieldsOf(error);
  if (message === NOTAM_CHANGE_TIMEOUT_MESSAGE) return NotamFailure.NO_RESPONSE;
  if (isLoginMissing(error)) return NotamFailure.CREDENTIALS;
  if (error instanceof InvalidOperation) return NotamFailure.INVALID_REQUEST;
  if (type === 'request') return NotamFailure.NO_RESPONSE;
  return BY_STATUS[Number(status)] ?? NotamFailure.SERVER;
};

export const getNotamFailureMessage = (failure: NotamFailure, integrationName: string): string =>
  ({
    CREDENTIALS: `${integrationName} login missing or not working. Log in, then try again.`,
    REJECTED: 'Not accepted. The mission may have been finalised.',
    NOT_FOUND: 'This NOTAM or mission no longer exists. Search again.',
    INVALID_REQUEST: "The server couldn't accept this NOTAM's details. Search again and retry.",
    NO_RESPONSE: "Couldn't reach the server. Tap to try again.",
    SERVER: 'Something went wrong on the server. Tap to try again.',
  })[failure];

const listing = (name: string, value: unknown) =>
  value && Object.keys(value).length > 0 ? `${name} ${JSON.stringify(value)}` : undefined;

/** One line for debug reports; users never see it. */
export const describeNotamError = (error: unknown): string => {
  const { status, code, message, fields } = fieldsOf(error);
  const body = readErrorBody(error);
  return [
    status && `HTTP ${status}`,
    body.code ?? code,
    body.message ?? body.reason ?? message,
    listing('fields', fields),
    listing('fieldErrors', body.fieldErrors),
    listing('stateErrors', body.stateErrors),
  ]
    .filter((part) => typeof part === 'string' && part !== '')
    .join(' · ');
};
