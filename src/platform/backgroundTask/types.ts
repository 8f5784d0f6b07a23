export type BackgroundTaskSettings = {
  /** Names the task's notification channel in the system settings. */
  name: string;
  /** The title, text and colour of the notification that is shown while the task runs. */
  title: string;
  text: string;
  color: string;
  /** In milliseconds. */
  interval: number;
};

/**
 * A task that goes on while the app is in the background. There is one at a time. Only side-loaded builds for Android
 * may start it.
 */
export type BackgroundTask = {
  /**
   * Calls `tick` at once and after every interval; a task that runs already keeps its interval. Fails when the system
   * refuses, as it does while the app is in the background. Until a later start succeeds, `tick` is then called only
   * while the app is in front.
   */
  start(settings: BackgroundTaskSettings, tick: () => void): Promise<void>;
  stop(): Promise<void>;
};
