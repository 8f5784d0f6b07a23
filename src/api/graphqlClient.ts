// Loaded with the first query: only `graphql.ts` may import it, and only with `import()`.
import { ApolloClient, ApolloLink, HttpLink, InMemoryCache } from '@apollo/client';
import { defer, mergeMap } from 'rxjs';
import { BASE_URL } from '@/core/config';
import { AerowyndError } from '@/core/errors';
import { getAccessToken } from '@/core/tokens';

export { gql } from '@apollo/client';

/** Stops all queries while nobody is signed in, except the one that belongs to the sign-in. */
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
