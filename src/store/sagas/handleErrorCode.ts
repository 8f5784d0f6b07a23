import { put } from 'typed-redux-saga';
import { StatusCode } from '@/core/constants/errorNames';
import { SessionRefusedError } from '@/core/errors';
import { updateGlobalErrorCode } from '@/features/device/actions';
import { navToInteractionView, setOnVerify } from '@/features/login/actions';
import { getCurrentRoute } from '@/navigation/service/navigation';

/**
 * To be called after every failure in a saga. If the server has refused the session, the user is taken once to the
 * screen for signing in again.
 */
export function* handleErrorCode(failure: unknown) {
  if (!(failure instanceof SessionRefusedError)) return;
  if (getCurrentRoute()?.name === 'verification') return;
  yield* put(updateGlobalErrorCode(String(StatusCode.UNAUTHORISED), true));
  yield* put(setOnVerify(true));
  yield* put(navToInteractionView(failure.isBackground ? { isBackground: true } : undefined));
}
