import { call, put } from 'typed-redux-saga';
import { replaceAuthTokens } from '@/core/tokens';
import type { TokenSet } from '@/platform/oidc/types';
import { updateAuthentications } from '../../actions';

/** Keeps what a sign-in brought. */
export function* storeAuthentications({ accessTokenExpirationDate, ...tokens }: TokenSet) {
  yield* call(replaceAuthTokens, tokens);
  yield* put(updateAuthentications({ isAuthenticated: true, accessTokenExpirationDate }));
}
