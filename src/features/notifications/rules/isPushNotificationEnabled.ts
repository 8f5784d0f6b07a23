import { FeatureFlag } from '@/core/constants/featureFlags';

/** `featureFlags` are those of the user's personal organisation. */
export const isPushNotificationEnabled = (featureFlags: readonly string[] = []): boolean =>
  featureFlags.includes(FeatureFlag.PUSH_NOTIFICATIONS) || featureFlags.includes(FeatureFlag.PUSH_NOTIFICATION);
