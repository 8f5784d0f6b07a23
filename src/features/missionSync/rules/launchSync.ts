import { sessionPart } from '@/core/session';

const initial = { isDone: false, isInstantDone: false };
const getFlags = sessionPart(() => ({ ...initial }));

// After the first full sync of a login the screens ask for the mission list alone.

export const isLaunchSyncDone = () => getFlags().isDone;
export const isInstantLaunchSyncDone = () => getFlags().isInstantDone;
export const markLaunchSyncDone = () => {
  getFlags().isDone = true;
};
export const markInstantLaunchSyncDone = () => {
  getFlags().isInstantDone = true;
};
export const resetLaunchSync = () => {
  Object.assign(getFlags(), initial);
};
