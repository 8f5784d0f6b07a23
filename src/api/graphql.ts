import type { OperationVariables } from '@apollo/client';
import { AerowyndError } from '@/core/errors';
import { isScriptMissing } from '@/core/scripts';
import type { RequestHeaders } from './headers';
import { abortable } from './send';

export type QueryOptions = {
  /** Set for the query that asks who has just signed in, because the token is not stored yet. */
  isSigningIn?: boolean;
};

/** The text of a query, with the types of its answer and its variables. */
export type QueryText<Data, Variables> = string & { types?: [Data, Variables] };

let loaded: typeof import('./graphqlClient') | undefined;

const load = async () => {
  try {
    loaded ??= await import('./graphqlClient');
    return loaded;
  } catch (failure) {
    // Fail as `fetch` does without a connection, so that callers recognise it. The next query tries to load the script
    // again.
    throw isScriptMissing(failure) ? new TypeError('Failed to fetch', { cause: failure }) : failure;
  }
};

export const clearQueryCache = async () => loaded?.graphqlClient.clearStore();

/**
 * Sends a query, which is never answered from the cache; `pick` takes the answer out of its data. Failures are thrown
 * as they are and not reported. Return the promise as it is: through it a saga aborts the request when it loses a
 * race.
 */
export const sendQuery = <Data, Variables extends OperationVariables, Answer>(
  query: QueryText<Data, Variables>,
  variables: Variables,
  headers: RequestHeaders,
  pick: (data: Data) => Answer,
  options?: QueryOptions,
): Promise<Answer> =>
  abortable(async (signal) => {
    const { graphqlClient, gql } = await load();
    const { data } = await graphqlClient.query<Data, OperationVariables>({
      query: gql(query),
      variables,
      fetchPolicy: 'network-only',
      context: { ...options, headers, fetchOptions: { signal }, queryDeduplication: false },
    });
    if (!data) throw new AerowyndError('The server sent no data.');
    return pick(data);
  });
