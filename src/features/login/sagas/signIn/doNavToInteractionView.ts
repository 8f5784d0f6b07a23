import { call, put, select } from 'typed-redux-saga';
import { getPlanMissionStatus } from '@/features/asyncState/selectors';
import { getIsAutoSync } from '@/features/settings/selectors';
import { navigate } from '@/navigation/service/navigation';
import { getCurrentRouteName, getScreenIsInPlanning } from '@/navigation/service/routeSelectors';
import { type navToInteractionView, updateLastNavBeforeVerification } from '../../actions';

/** Where a login is being given already. The stack itself is in front while one of its screens opens. */
const SIGNING_IN = ['loginStack', 'loginMain', 'awaitAuthentication', 'verification'];

/** An open plan asks for its airspace and its forms by itself, and again after each failure, also beneath its map and pickers. */
function* isQuestionOfPlan() {
  const { saving, updating, removing } = yield* select(getPlanMissionStatus);
  return (yield* select(getScreenIsInPlanning)) && !(saving || updating || removing);
}

/**
 * Several refused requests, as of one refresh, ask the user once. Who has chosen to go on in manual mode is asked again
 * only for a request of their own: in flight the screen would lie over the button that ends the flight.
 */
export function* doNavToInteractionView({ payload }: ReturnType<typeof navToInteractionView>) {
  const isBackground = payload?.isBackground || (yield* call(isQuestionOfPlan));
  if (isBackground && !(yield* select(getIsAutoSync))) return;
  const route = yield* select(getCurrentRouteName);
  if (route && SIGNING_IN.includes(route)) return;
  yield* put(updateLastNavBeforeVerification(route));
  navigate('verification');
}
