import { call, put } from 'typed-redux-saga';
import { changeTokens, setAccessToken, setIdToken, setRefreshToken } from '@/core/tokens';
import type { TokenSet } from '@/platform/oidc/types';
import { updateAuthentications } from '../../actions';

/** Keeps what a sign-in brought. */
export function* storeAuthentications({ accessToken, refreshToken, idToken, accessTokenExpirationDate }: TokenSet) {
  yield* call(changeTokens, () =>
    Promise.all([setAccessToken(accessToken), setRefreshToken(refreshToken), setIdToken(idToken)]),
  );
  yield* put(updateAuthentications({ isAuthenticated: true, accessTokenExpirationDate }));
}
