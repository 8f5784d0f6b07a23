import type { ServerError } from '@apollo/client';
import { convertHttpError } from '@/core/errors';

const isServerError = (failure: unknown): failure is ServerError =>
  failure instanceof Error && failure.name === 'ServerError';

/** A failed query as the error that a REST call would have thrown, with the server's status and message. */
export const convertQueryFailure = (failure: unknown): unknown => {
  if (isServerError(failure)) {
    const { statusCode: status, bodyText: data } = failure;
    return convertHttpError({ message: `Request failed with status code ${status}`, response: { status, data } });
  }
  // What `fetch` throws when no reply comes; its words differ from platform to platform.
  return failure instanceof TypeError ? convertHttpError({ message: 'Network Error', request: {} }) : failure;
};
