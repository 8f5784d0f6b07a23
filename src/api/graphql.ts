import type { OperationVariables } from '@apollo/client';
import { AerowyndError } from '@/core/errors';
import { isScriptMissing } from '@/core/scripts';
import type { RequestHeaders } from './headers';
import { abortable } from './send';

export type QueryOptions = {
  /** The query asks who has just signed in: its token is not stored yet. */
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
    // Callers know a lost connection by what `fetch` throws. The next query asks for the script again.
    throw isScriptMissing(failure) ? new TypeError('Failed to fetch', { cause: failure }) : failure;
  }
};

export const clearQueryCache = async () => loaded?.graphqlClient.clearStore();

/**
 * One query, always put to the server; `pick` takes the answer out of its data. Failures are thrown as they are and not
 * reported. Return its promise as it is: a saga that loses a race aborts the request through it.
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
