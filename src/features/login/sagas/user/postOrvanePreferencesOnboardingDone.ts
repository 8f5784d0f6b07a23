import { updatePreferences } from '@/api/authentication';
import { ORVANE_PREFERENCES } from '@/core/constants/serverKeys';
import { nowToTheSecond } from '@/features/missions/rules/instants';
import { callPlatform } from '@/store/sagas/callPlatform';

export function* postOrvanePreferencesOnboardingDone() {
  yield* callPlatform((headers) =>
    updatePreferences({ completionTime: nowToTheSecond() }, ORVANE_PREFERENCES.ONBOARDING_DONE, headers),
  );
}
