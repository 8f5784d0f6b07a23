import { put } from 'typed-redux-saga';
import { FeatureFlag } from '@/core/constants/featureFlags';
import { prepareSelectedOrgOfflineModeData, updateOfflineModeStatus } from '@/features/offlineMode/actions';
import { OfflineModeStatus } from '@/features/offlineMode/types';
import type { Organisation } from '../../types';

/** Starts the download of the data for offline planning. The sync does not wait for it. */
export function* prepareOrgOfflineMode({ id, featureFlags }: Organisation) {
  if (featureFlags.includes(FeatureFlag.FEATURE_OFFLINE_MISSION_PLANNING))
    yield* put(prepareSelectedOrgOfflineModeData(id));
  else yield* put(updateOfflineModeStatus(id, OfflineModeStatus.NOT_AVAILABLE, new Date().toISOString()));
}
