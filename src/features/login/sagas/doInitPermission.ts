import { delay, select } from 'typed-redux-saga';
import { navigate } from '../../../navigation/service/navigation';
import type { initiatePermission } from '../../device/actions';
import { getHasBeenLoadedFirstTime } from '../../device/selectors';

export function* doInitPermission({ payload: { fromSettings } }: ReturnType<typeof initiatePermission>) {
  const hasBeenLoaded = yield* select(getHasBeenLoadedFirstTime);
  yield* delay(50);
  if (fromSettings) navigate('permissions', { fromSettings });
  else if (!hasBeenLoaded) navigate('permissions');
}
