import { call } from 'typed-redux-saga';
import { updatePreferences } from '../../../api/authentication';
import { getRequestHeaders } from '../../../api/headers';
import { ORVANE_PREFERENCES } from '../../../core/constants/serverKeys';
import { callServer } from '../../../store/sagas/callServer';
import { nowToTheSecond } from '../../missions/rules/instants';

export function* postOrvanePreferencesOnboardingDone() {
  const headers = yield* call(getRequestHeaders);
  yield* callServer(() =>
    updatePreferences({ completionTime: nowToTheSecond() }, ORVANE_PREFERENCES.ONBOARDING_DONE, headers),
  );
}
