import { call, put, select } from 'typed-redux-saga';
import { getPlanMissionStatus } from '@/features/asyncState/selectors';
import { getIsAutoSync } from '@/features/settings/selectors';
import { navigate } from '@/navigation/service/navigation';
import { getCurrentRouteName, getScreenIsInPlanning } from '@/navigation/service/routeSelectors';
import { type navToInteractionView, updateLastNavBeforeVerification } from '../../actions';

/** Screens on which the user is already signing in. `loginStack` is the current route while one of them opens. */
const SIGNING_IN = ['loginStack', 'loginMain', 'awaitAuthentication', 'verification'];

/**
 * Whether the request came from an open plan, even if its map or a picker covers it. A plan fetches its airspace and
 * forms by itself, and again after each failure.
 */
function* isQuestionOfPlan() {
  const { saving, updating, removing } = yield* select(getPlanMissionStatus);
  return (yield* select(getScreenIsInPlanning)) && !(saving || updating || removing);
}

/**
 * Opens the screen for signing in again, but only once for several refused requests. In manual sync mode, only a
 * request that the user has made opens it: during a flight, it would cover the button that ends the flight.
 */
export function* doNavToInteractionView({ payload }: ReturnType<typeof navToInteractionView>) {
  const isBackground = payload?.isBackground || (yield* call(isQuestionOfPlan));
  if (isBackground && !(yield* select(getIsAutoSync))) return;
  const route = yield* select(getCurrentRouteName);
  if (route && SIGNING_IN.includes(route)) return;
  yield* put(updateLastNavBeforeVerification(route));
  navigate('verification');
}
