import { offerToTests, type SentReport } from '../testDevice';
import { withEarlyReports } from './earlyReports';
import type { Breadcrumb, CrashReporter } from './types';

// Nothing leaves the browser: the reports are written to its console and kept for tests.
const reports: SentReport[] = [];
let isRunning = false;
let user: { id: string } | null = null;
let breadcrumbs: Breadcrumb[] = [];

const LONGEST_TRAIL = 100;

export const crashReporter = withEarlyReports({
  start: () => {
    isRunning = true;
  },
  stop: async () => {
    isRunning = false;
    breadcrumbs = [];
  },
  setUser: (given) => {
    user = given;
  },
  addBreadcrumb: (breadcrumb) => {
    if (isRunning) breadcrumbs = [...breadcrumbs, breadcrumb].slice(-LONGEST_TRAIL);
  },
  captureException: (exception, scope) => {
    if (!isRunning) return;
    reports.push({ user, breadcrumbs, exception, scope });
    console.error(exception, scope?.tags);
  },
  captureMessage: (message, level) => {
    if (!isRunning) return;
    reports.push({ user, breadcrumbs, message, level });
    console.info(`[${level}] ${message}`);
  },
}) satisfies CrashReporter;

offerToTests('crashReports', reports);
