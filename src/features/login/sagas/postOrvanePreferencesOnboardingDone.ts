import { call } from 'typed-redux-saga';
import { updatePreferences } from '../../../api/authentication';
import { getRequestHeaders } from '../../../api/headers';
import { callServer } from '../../../store/sagas/callServer';
import { nowToTheSecond } from '../../missions/rules/instants';
import { ONBOARDING_DONE } from '../rules/preferences';

export function* postOrvanePreferencesOnboardingDone() {
  const headers = yield* call(getRequestHeaders);
  yield* callServer(() => updatePreferences({ completionTime: nowToTheSecond() }, ONBOARDING_DONE, headers));
}
