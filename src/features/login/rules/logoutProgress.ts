import { sessionPart } from '@/core/session';

const getProgress = sessionPart(() => ({ isRunning: false }));

/** A new sign-in waits until the logout has ended. */
export const isLogoutInProgress = () => getProgress().isRunning;
export const setLogoutInProgress = (isRunning: boolean) => {
  getProgress().isRunning = isRunning;
};
