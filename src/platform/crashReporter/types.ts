export type ReportLevel = 'fatal' | 'error' | 'warning' | 'log' | 'info' | 'debug';

export type CrashReporterSettings = {
  dsn: string;
  environment: string;
  /** How deep attached records are sent. */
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
 * Until it is started and after it was stopped, nothing leaves the device. What was reported before the first start is sent
 * then, unless a stop came first; after a stop every call does nothing.
 */
export type CrashReporter = {
  start(settings: CrashReporterSettings): void;
  stop(): Promise<void>;
  setUser(user: { id: string } | null): void;
  addBreadcrumb(breadcrumb: Breadcrumb): void;
  captureException(error: unknown, scope?: ReportScope): void;
  captureMessage(message: string, level: ReportLevel): void;
};
