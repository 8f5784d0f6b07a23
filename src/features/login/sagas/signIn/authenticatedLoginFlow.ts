import { call, put } from 'typed-redux-saga';
import { genericEventLogging } from '@/core/analytics';
import { loginUserSuccess, userAuthenticated } from '../../actions';
import { registerEnvironmentMonitoring } from '../../service/registerEnvironmentMonitoring';
import { fetchSignedInUser } from '../user/fetchSignedInUser';
import { jumpToMainStack } from './jumpToMainStack';
import { lastLoginUserVerify } from './lastLoginUserVerify';

export function* authenticatedLoginFlow({ payload: { mixpanel } }: ReturnType<typeof userAuthenticated>) {
  try {
    const user = yield* call(fetchSignedInUser, userAuthenticated(mixpanel), mixpanel);
    yield* put(loginUserSuccess(user));
    yield* call(registerEnvironmentMonitoring, user, mixpanel);
    yield* call(lastLoginUserVerify, user);
    yield* call(jumpToMainStack, user);
  } catch (failure) {
    genericEventLogging(mixpanel, 'login', { after_authentication_failure: String(failure) });
  }
}
