import * as Sentry from '@sentry/react-native';
import { withEarlyReports } from './earlyReports';
import type { CrashReporter } from './types';

export const crashReporter = withEarlyReports({
  start: ({ dsn, environment, normalizeDepth, tracesSampleRate }) =>
    Sentry.init({ dsn, environment, normalizeDepth, tracesSampleRate, enableAutoSessionTracking: true }),
  stop: () => Sentry.close(),
  setUser: (user) => Sentry.setUser(user),
  addBreadcrumb: (breadcrumb) => Sentry.addBreadcrumb(breadcrumb),
  captureException: (error, scope) => {
    Sentry.captureException(error, scope);
  },
  captureMessage: (message, level) => {
    Sentry.captureMessage(message, level);
  },
}) satisfies CrashReporter;
