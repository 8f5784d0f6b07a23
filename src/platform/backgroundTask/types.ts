export type BackgroundTaskSettings = {
  /** Names the task's notification channel in the system settings. */
  name: string;
  /** These three make the notification that stands while the task runs. */
  title: string;
  text: string;
  color: string;
  /** In milliseconds. */
  interval: number;
};

/** One task that goes on while the app is not in front. Only side-loaded builds for Android may start it. */
export type BackgroundTask = {
  /**
   * Calls `tick` at once and after every interval; a task that runs keeps its pace. Fails when the system refuses, as it
   * does while the app is not in front. The ticks then come only in front, until a later start succeeds.
   */
  start(settings: BackgroundTaskSettings, tick: () => void): Promise<void>;
  stop(): Promise<void>;
};
