import { call, put, select } from 'typed-redux-saga';
import { planningSyncFlags } from '@/core/constants/planningSync';
import { deviceInfo } from '@/platform/deviceInfo';
import { setLastRefreshedAppVersion } from '../../actions';
import { getLastRefreshedAppVersion } from '../../selectors';
import { refreshCurrentUser } from './refreshCurrentUser';

const currentAppVersion = () => `${deviceInfo.version} (${deviceInfo.buildNumber})`;

/** Updates the user's record after an app update, as the new version may need data that the old one did not store. */
export function* refreshCurrentUserAfterAppUpdate() {
  const version = currentAppVersion();
  if (!planningSyncFlags.refreshAfterAppUpdate || (yield* select(getLastRefreshedAppVersion)) === version) return;
  if (yield* call(refreshCurrentUser)) yield* put(setLastRefreshedAppVersion(version));
}
