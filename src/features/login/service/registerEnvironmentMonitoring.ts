import { genericEventLogging, genericUserPropertySetting, genericUserSetting } from '@/core/analytics';
import { BUILD_ENVIRONMENT } from '@/core/config';
import type { AnalyticsClient } from '@/platform/analytics/types';
import type { AuthenticatedUser } from '../types';
import { setUserSentry } from './setUserSentry';

/** Tells analytics and the crash reporter who has signed in. */
export const registerEnvironmentMonitoring = (user: AuthenticatedUser, mixpanel?: AnalyticsClient) => {
  const userId = String(user.id);
  genericUserSetting(mixpanel, userId);
  genericUserPropertySetting(mixpanel, 'environment', BUILD_ENVIRONMENT);
  genericEventLogging(mixpanel, 'login', { userId, email: user.email, login_success: 'True' });
  setUserSentry(user);
};
