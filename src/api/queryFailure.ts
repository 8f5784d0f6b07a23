import type { ServerError } from '@apollo/client';
import { BASE_URL } from '@/core/config';
import { convertHttpError } from '@/core/errors';

const isServerError = (failure: unknown): failure is ServerError =>
  failure instanceof Error && failure.name === 'ServerError';

/** What `fetch` throws when no reply comes: in browsers a `TypeError` in their own words, on phones a plain error. */
const isUnanswered = (failure: unknown) =>
  failure instanceof TypeError || (failure instanceof Error && failure.message.startsWith('fetch failed: '));

/** A failed query as the error that a REST call would have thrown, with the server's status and message. */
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
