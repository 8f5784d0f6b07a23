import { call, put } from 'typed-redux-saga';
import { replaceAuthTokens } from '@/core/tokens';
import type { TokenSet } from '@/platform/oidc/types';
import { updateAuthentications } from '../../actions';

export function* storeAuthentications({ accessTokenExpirationDate, ...tokens }: TokenSet) {
  yield* call(replaceAuthTokens, tokens);
  yield* put(updateAuthentications({ isAuthenticated: true, accessTokenExpirationDate }));
}
