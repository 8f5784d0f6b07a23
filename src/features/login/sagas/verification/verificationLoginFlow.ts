import { call, put, select } from 'typed-redux-saga';
import { genericEventLogging } from '@/core/analytics';
import { getPlanMissionOrgStatuses } from '@/features/asyncState/selectors';
import { checkDeviceConnection } from '@/features/device/actions';
import { getNetworkConnected } from '@/features/device/selectors';
import { refreshMissions } from '@/features/missions/actions/list';
import { fetchMissionPlanningDetails } from '@/features/planMission/actions/organisation';
import { getCurrentRoute, goBack, navigate } from '@/navigation/service/navigation';
import { getHasRunningMission } from '@/navigation/service/routeSelectors';
import { stackOf } from '@/navigation/service/routes';
import {
  setOnVerify,
  setVerifyIsCancelled,
  updateLastLoginUser,
  updateUserVerification,
  verifyLoginFlow,
} from '../../actions';
import { getHeldSignIn } from '../../rules/heldSignIn';
import { getAuthUser, getLastLoginUser, getLastNavBeforeVerification } from '../../selectors';
import type { AuthenticatedUser } from '../../types';
import { jumpToMainStack } from '../signIn/jumpToMainStack';
import { checkOnboarding } from '../user/checkOnboarding';
import { fetchSignedInUser } from '../user/fetchSignedInUser';
import { requestPushRegistration } from '../user/requestPushRegistration';
import { completeVerification } from './completeVerification';

/** While the server was slow to answer, the user may have left the screen for manual sync mode. */
const isVerificationOpen = () => getCurrentRoute()?.name === 'verification';

/** Syncs organisations that failed as the session had ended. Otherwise the list shows that until a full refresh. */
function* syncFailedOrganisations() {
  const statuses = Object.values(yield* select(getPlanMissionOrgStatuses));
  if (statuses.some(({ status }) => status === 'error')) yield* put(fetchMissionPlanningDetails(false));
}

/** The same user has signed in again and continues where the session ended. */
function* resume(user: AuthenticatedUser) {
  yield* call(completeVerification, user);
  yield* put(updateLastLoginUser(user));
  const last = yield* select(getLastNavBeforeVerification);
  if (last && stackOf(last) !== 'loginStack') {
    if (isVerificationOpen()) goBack();
    // Repeat the requests that the server has refused since the session ended.
    const isRunning = yield* select(getHasRunningMission);
    yield* put(isRunning ? checkDeviceConnection(yield* select(getNetworkConnected)) : refreshMissions());
    if (isRunning) yield* call(syncFailedOrganisations);
    yield* call(requestPushRegistration);
    yield* call(checkOnboarding, user.id); // last, as a slow answer would leave "Verifying..." over a flight
  } else {
    yield* call(jumpToMainStack, user);
    yield* call(syncFailedOrganisations);
  }
}

/** Another person has signed in: the verification screen asks whether they want to continue. */
function* askAboutOther(user: AuthenticatedUser) {
  getHeldSignIn().user = user;
  yield* put(updateUserVerification(false));
  yield* put(setOnVerify(true));
  if (!isVerificationOpen()) navigate('verification');
}

export function* verificationLoginFlow({ payload: { mixpanel } }: ReturnType<typeof verifyLoginFlow>) {
  try {
    yield* put(setVerifyIsCancelled(false));
    const last = (yield* select(getLastLoginUser)) ?? (yield* select(getAuthUser));
    const accessToken = getHeldSignIn().tokens?.accessToken;
    const user = yield* call(fetchSignedInUser, verifyLoginFlow(mixpanel), mixpanel, accessToken);
    yield* call(last && last.id !== user.id ? askAboutOther : resume, user);
  } catch (failure) {
    genericEventLogging(mixpanel, 'login', { after_authentication_failure: String(failure) });
    yield* put(setVerifyIsCancelled(true)); // the screen lets the user try again
  }
}
