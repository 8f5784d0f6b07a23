import type { ServerError } from '@apollo/client';
import { BASE_URL } from '@/core/config';
import { convertHttpError } from '@/core/errors';

const isServerError = (failure: unknown): failure is ServerError =>
  failure instanceof Error && failure.name === 'ServerError';

/**
 * Whether the failure is what `fetch` throws when no reply comes: a `TypeError` in browsers, a plain error on phones.
 */
const isUnanswered = (failure: unknown) =>
  failure instanceof TypeError || (failure instanceof Error && failure.message.startsWith('fetch failed: '));

/** Turns a failed query into the error that a REST call would have thrown, with the server's status and message. */
export const convertQueryFailure = (failure: unknown): unknown => {
  if (isServerError(failure)) {
    const { statusCode: status, bodyText: data } = failure;
    const config = { url: `${BASE_URL}/graphql` };
    return convertHttpError({
      message: `Request failed with status code ${status}`,
      config,
      response: { status, data },
    });
  }
  return isUnanswered(failure) ? convertHttpError({ message: 'Network Error', request: {} }) : failure;
};
