import { isPlainObject } from 'es-toolkit';
import { CustomErrorName, NOT_NULL } from '@/core/constants/errorNames';

export type MissionCreationError = {
  /** A form's answers were missing. The planning form shows this error itself. */
  isNotNullCode: boolean;
  /** There was no reply, so the request may have arrived or not. */
  isUnanswered: boolean;
  errorType: string;
  httpStatus?: number;
  serverMsg?: string;
};

/** Reads a record that may be stored as JSON text, as the body of a refused request is. */
const toRecord = (value: unknown): Record<string, unknown> | undefined => {
  try {
    const read: unknown = typeof value === 'string' ? JSON.parse(value) : value;
    return isPlainObject(read) ? read : undefined;
  } catch {
    return undefined;
  }
};

const isText = (value: unknown) => typeof value === 'string';

/** `recorded` is a failure of creating or updating a mission, as JSON. */
export const parseMissionError = (recorded: string): MissionCreationError => {
  const at = (path: string) => path.split('.').reduce<unknown>((value, key) => toRecord(value)?.[key], recorded);
  return {
    isNotNullCode: ['data.error.fields.formResponses.code', 'fields.formResponses.code'].map(at).includes(NOT_NULL),
    isUnanswered: at('type') === 'request' || ['message', 'name'].map(at).includes(CustomErrorName.TIMEOUT),
    errorType: ['name', 'type'].map(at).find(isText) ?? 'Unknown',
    httpStatus: ['status', 'data.status'].map(at).find((status) => typeof status === 'number'),
    serverMsg: ['data.error.message', 'data.message', 'message'].map(at).find(isText),
  };
};

export const buildErrorBody = ({ isUnanswered, errorType, httpStatus, serverMsg }: MissionCreationError): string =>
  [
    isUnanswered
      ? 'The request may have arrived all the same. Please check your connection and try again.'
      : 'The server rejected the request. Please check your mission details and try again.',
    errorType && `Error type: ${errorType}`,
    httpStatus && `Status: ${httpStatus}`,
    serverMsg && `Details: ${serverMsg}`,
  ]
    .filter(Boolean)
    .join('\n');
