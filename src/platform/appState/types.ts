/** "inactive" occurs on iOS only, while the system covers the app. */
export type AppStateName = 'active' | 'inactive' | 'background';

export type AppState = {
  current(): AppStateName;
  /** False while the app runs only because the system has started it for a message or a position, and may end it at once. */
  hasBeenInFront(): boolean;
  watch(listener: (state: AppStateName) => void): () => void;
};
