import { sessionPart } from '@/core/session';

const getProgress = sessionPart(() => ({ isRunning: false }));

/** A sign-in waits while this is so. */
export const isLogoutInProgress = () => getProgress().isRunning;
export const setLogoutInProgress = (isRunning: boolean) => {
  getProgress().isRunning = isRunning;
};
