import { put, select } from 'typed-redux-saga';
import { navigate } from '@/navigation/service/navigation';
import { getCurrentRouteName } from '@/navigation/service/routeSelectors';
import { updateLastNavBeforeVerification } from '../../actions';

/** Where a login is being given already. The stack itself is in front while one of its screens opens. */
const SIGNING_IN = ['loginStack', 'loginMain', 'awaitAuthentication', 'verification'];

/** Several refused requests, as of one refresh, ask the user once. */
export function* doNavToInteractionView() {
  const route = yield* select(getCurrentRouteName);
  if (route && SIGNING_IN.includes(route)) return;
  yield* put(updateLastNavBeforeVerification(route));
  navigate('verification');
}
