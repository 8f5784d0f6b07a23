/** "inactive": on iOS, while the system covers the app. */
export type AppStateName = 'active' | 'inactive' | 'background';

export type AppState = {
  current(): AppStateName;
  watch(listener: (state: AppStateName) => void): () => void;
};
