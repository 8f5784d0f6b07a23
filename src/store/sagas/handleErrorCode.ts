import { put } from 'typed-redux-saga';
import { StatusCode } from '@/core/constants/errorNames';
import { SessionRefusedError } from '@/core/errors';
import { updateGlobalErrorCode } from '@/features/device/actions';
import { navToInteractionView, setOnVerify } from '@/features/login/actions';
import { getCurrentRoute } from '@/navigation/service/navigation';

/** The common end of a failed handler: a refused session is put to the user once. */
export function* handleErrorCode(failure: unknown) {
  if (!(failure instanceof SessionRefusedError)) return;
  if (getCurrentRoute()?.name === 'verification') return;
  yield* put(updateGlobalErrorCode(String(StatusCode.UNAUTHORISED), true));
  yield* put(setOnVerify(true));
  yield* put(navToInteractionView(failure.isBackground ? { isBackground: true } : undefined));
}
