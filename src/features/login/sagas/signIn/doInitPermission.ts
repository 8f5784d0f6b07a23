import { delay, select } from 'typed-redux-saga';
import type { initiatePermission } from '@/features/device/actions';
import { getHasBeenLoadedFirstTime } from '@/features/device/selectors';
import { navigate } from '@/navigation/service/navigation';

export function* doInitPermission({ payload: { fromSettings } }: ReturnType<typeof initiatePermission>) {
  const hasBeenLoaded = yield* select(getHasBeenLoadedFirstTime);
  yield* delay(50);
  if (fromSettings) navigate('permissions', { fromSettings });
  else if (!hasBeenLoaded) navigate('permissions');
}
