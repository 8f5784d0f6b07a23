import {
  ApolloClient,
  ApolloLink,
  HttpLink,
  InMemoryCache,
  type OperationVariables,
  type TypedDocumentNode,
} from '@apollo/client';
import { defer, mergeMap } from 'rxjs';
import { BASE_URL } from '../core/config';
import { AerowyndError } from '../core/errors';
import { getAccessToken } from '../core/tokens';
import type { RequestHeaders } from './headers';
import { abortable } from './send';

export type QueryOptions = {
  /** The query asks who has just signed in: its token is not stored yet. */
  isSigningIn?: boolean;
};

/** Nothing else leaves the device while nobody is signed in. */
const gate = new ApolloLink((operation, forward) =>
  defer(getAccessToken).pipe(
    mergeMap((accessToken) => {
      if (!accessToken && !operation.getContext().isSigningIn)
        throw new AerowyndError('The request was skipped because there is no access token.');
      return forward(operation);
    }),
  ),
);

/** The logout empties its cache. */
export const graphqlClient = new ApolloClient({
  link: ApolloLink.from([gate, new HttpLink({ uri: `${BASE_URL}/graphql` })]),
  cache: new InMemoryCache(),
});

/**
 * One query, always put to the server; `pick` takes the answer out of its data. Failures are thrown as they are and not
 * reported. Return its promise as it is: a saga that loses a race aborts the request through it.
 */
export const sendQuery = <Data, Variables extends OperationVariables, Answer>(
  query: TypedDocumentNode<Data, Variables>,
  variables: Variables,
  headers: RequestHeaders,
  pick: (data: Data) => Answer,
  options?: QueryOptions,
): Promise<Answer> =>
  abortable(async (signal) => {
    const { data } = await graphqlClient.query<Data, OperationVariables>({
      query,
      variables,
      fetchPolicy: 'network-only',
      context: { ...options, headers, fetchOptions: { signal }, queryDeduplication: false },
    });
    if (!data) throw new AerowyndError('The server sent no data.');
    return pick(data);
  });
