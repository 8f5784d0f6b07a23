import { useLayoutEffect } from 'react';
import { useSelector } from 'react-redux';
import { sessionPart } from '@/core/session';
import { config } from '@/platform/config';
import { crashReporter } from '@/platform/crashReporter';
import { getAllowPerformanceData } from '../selectors';

const reporter = sessionPart((): { isRunning?: boolean } => ({}));

/** Runs the crash reporter only while the user allows it. */
export const SentryManager = () => {
  const isAllowed = useSelector(getAllowPerformanceData);

  // A layout effect starts the reporter before the first screen is shown, which may be the one that fails.
  useLayoutEffect(() => {
    const own = reporter();
    if (isAllowed === own.isRunning) return;
    own.isRunning = isAllowed;
    if (isAllowed)
      crashReporter.start({
        dsn: config.SENTRY_DSN,
        environment: config.BUILD_ENVIRONMENT,
        normalizeDepth: 10,
        tracesSampleRate: 0.1,
      });
    else crashReporter.stop().catch(() => {});
  }, [isAllowed]);

  return null;
};
