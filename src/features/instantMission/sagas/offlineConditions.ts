import { call, put, select } from 'typed-redux-saga';
import { FeatureFlag } from '@/core/constants/featureFlags';
import { Severity } from '@/core/errors';
import { logMessage } from '@/core/logging';
import { isDeviceCurrentlyOnline } from '@/core/network';
import { getSelectedOrgFeatureFlags } from '@/features/missions/selectors/list';
import { getCurrentOrgOfflineMissionPlanningReady } from '@/features/offlineMode/selectors';
import { updateInstantMissionDetailsError } from '../actions';

export const NOT_READY_FOR_OFFLINE = 'No network connection. Your org is not ready for offline usage';

/** Asks the device whether it is online, because the stored flag may be out of date. */
export function* revalidateNetworkConnectivity() {
  return yield* call(isDeviceCurrentlyOnline);
}

export function* canWorkOffline() {
  const flags = yield* select(getSelectedOrgFeatureFlags);
  return (
    (flags?.includes(FeatureFlag.FEATURE_OFFLINE_MISSION_PLANNING) ?? true) &&
    (yield* select(getCurrentOrgOfflineMissionPlanningReady))
  );
}

export function* askForGpsFix() {
  yield* call(logMessage, 'No Instant Mission planning details available', Severity.Warning);
  yield* put(updateInstantMissionDetailsError('There are no planning details available. Wait for a GPS fix.'));
}
