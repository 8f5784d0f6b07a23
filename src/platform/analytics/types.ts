export type EventProperties = Record<string, string | number | boolean | undefined>;

export type AnalyticsClient = {
  initialise(): Promise<void>;
  optIn(): Promise<void>;
  optOut(): Promise<void>;
  track(eventName: string, properties?: EventProperties): void;
  identify(userId: string): Promise<void>;
  setUserProperty(name: string, value: string): void;
  reset(): void;
};

export type Analytics = {
  /** A client with the service's automatic events on. It sends nothing before it is initialised. */
  createClient(token: string): AnalyticsClient;
};
