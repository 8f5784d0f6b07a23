import { put } from 'typed-redux-saga';
import { getAllPreferences } from '@/api/authentication';
import { ORVANE_PREFERENCES } from '@/core/constants/serverKeys';
import { callPlatform } from '@/store/sagas/callPlatform';
import { worker } from '@/store/sagas/worker';
import { writeLoginUser } from '../../actions';

/** Asks the server whether the user has seen the introduction on any device. Never throws. */
export const checkOnboarding = worker({
  *checkOnboarding(userId: number) {
    const preferences = yield* callPlatform((headers) => getAllPreferences(headers));
    yield* put(writeLoginUser(userId, Boolean(preferences?.global?.[ORVANE_PREFERENCES.ONBOARDING_DONE])));
  },
});
