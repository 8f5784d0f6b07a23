import { call } from 'typed-redux-saga';
import { updatePreferences } from '@/api/authentication';
import { getRequestHeaders } from '@/api/headers';
import { ORVANE_PREFERENCES } from '@/core/constants/serverKeys';
import { nowToTheSecond } from '@/features/missions/rules/instants';
import { callServer } from '@/store/sagas/callServer';

export function* postOrvanePreferencesOnboardingDone() {
  const headers = yield* call(getRequestHeaders);
  yield* callServer(() =>
    updatePreferences({ completionTime: nowToTheSecond() }, ORVANE_PREFERENCES.ONBOARDING_DONE, headers),
  );
}
