import { all, call, put, select, spawn } from 'typed-redux-saga';
import { getAccessToken, getRefreshToken } from '@/core/tokens';
import { stopOfflineModeSyncingStatus } from '@/features/asyncState/actions';
import { worker } from '@/store/sagas/worker';
import { navToInteractionView, setOnVerify } from '../../actions';
import { getAuthentications } from '../../selectors';
import { handleTokenRefresh } from '../tokenTimer';
import { refreshCurrentUserAfterAppUpdate } from '../user/refreshCurrentUserAfterAppUpdate';
import { prepareDataAfterTokenVerification } from './prepareDataAfterTokenVerification';

/** Asks the user to sign in if the stored tokens are missing. Then fetches the data for the current screen. */
export function* doVerifyStoredTokens() {
  yield* put(stopOfflineModeSyncingStatus());
  yield* call(handleTokenRefresh);
  const tokens = yield* all([call(getRefreshToken), call(getAccessToken)]);
  const { isAuthenticated, accessTokenExpirationDate } = yield* select(getAuthentications);
  if (tokens.every(Boolean) && accessTokenExpirationDate && isAuthenticated) {
    yield* spawn(refreshCurrentUserAfterAppUpdate);
  } else {
    yield* put(setOnVerify(true));
    yield* put(navToInteractionView());
  }
  yield* call(worker({ prepareDataAfterTokenVerification }));
}
