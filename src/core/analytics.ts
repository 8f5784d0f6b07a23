import type { AnalyticsClient, EventProperties } from '@/platform/analytics/types';
import { config } from '@/platform/config';

type Client = AnalyticsClient | null | undefined;

export const isProdRelease = () => config.BUILD_ENVIRONMENT === 'prod' || config.BUILD_ENVIRONMENT === 'slp';

/** Makes a function that never disturbs the app: without a client it does nothing, and its failures are ignored. */
const quietly =
  <Args extends unknown[]>(send: (client: AnalyticsClient, ...args: Args) => unknown) =>
  async (client: Client, ...args: Args): Promise<void> => {
    if (!client || !isProdRelease()) return;
    try {
      await send(client, ...args);
    } catch {}
  };

export const genericEventLogging = quietly((client, eventName: string, properties?: EventProperties) =>
  client.track(eventName, properties),
);
export const genericUserSetting = quietly((client, userId: string) => client.identify(userId));
export const genericUserPropertySetting = quietly((client, propertyName: string, value: string) =>
  client.setUserProperty(propertyName, value),
);
export const genericResetAnalyticsData = quietly((client) => client.reset());
