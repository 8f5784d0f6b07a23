import { call, put } from 'typed-redux-saga';
import { getAllPreferences } from '@/api/authentication';
import { getRequestHeaders } from '@/api/headers';
import { ORVANE_PREFERENCES } from '@/core/constants/serverKeys';
import { callServer } from '@/store/sagas/callServer';
import { worker } from '@/store/sagas/worker';
import { writeLoginUser } from '../../actions';

/** Whether the user has seen the introduction, on any device. Never throws. */
export const checkOnboarding = worker({
  *checkOnboarding(userId: number) {
    const headers = yield* call(getRequestHeaders);
    const preferences = yield* callServer(() => getAllPreferences(headers));
    yield* put(writeLoginUser(userId, Boolean(preferences?.global?.[ORVANE_PREFERENCES.ONBOARDING_DONE])));
  },
});
