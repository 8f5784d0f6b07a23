import { crashReporter } from '@/platform/crashReporter';
import type { AuthenticatedUser } from '../types';

/** Tells the crash reporter who is signed in. */
export const setUserSentry = (user: Pick<AuthenticatedUser, 'id'> | null) => {
  if (user) crashReporter.setUser({ id: String(user.id) });
};

export const clearUserSentry = () => crashReporter.setUser(null);
