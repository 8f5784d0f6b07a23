import { sessionPart } from '@/core/session';

const initial = { isDone: false, isInstantDone: false };
const getFlags = sessionPart(() => ({ ...initial }));

// After a login the first sync is a full one. Once it is done, the screens only fetch the mission list.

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
