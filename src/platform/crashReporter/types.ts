export type ReportLevel = 'fatal' | 'error' | 'warning' | 'log' | 'info' | 'debug';

export type CrashReporterSettings = {
  dsn: string;
  environment: string;
  /** How many levels of attached records are sent. */
  normalizeDepth: number;
  tracesSampleRate: number;
};

export type ReportScope = {
  tags?: Record<string, string>;
  contexts?: Record<string, Record<string, unknown>>;
  extra?: Record<string, unknown>;
  level?: ReportLevel;
};

export type Breadcrumb = {
  category: string;
  message: string;
  level: ReportLevel;
  data?: Record<string, unknown>;
};

/**
 * Nothing leaves the device before `start` or after `stop`. Reports made before the first `start` are sent then,
 * unless `stop` was called first. After `stop` every call does nothing.
 */
export type CrashReporter = {
  start(settings: CrashReporterSettings): void;
  stop(): Promise<void>;
  setUser(user: { id: string } | null): void;
  addBreadcrumb(breadcrumb: Breadcrumb): void;
  captureException(error: unknown, scope?: ReportScope): void;
  captureMessage(message: string, level: ReportLevel): void;
};
