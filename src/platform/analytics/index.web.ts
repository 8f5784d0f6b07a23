import { offerToTests, type TestDevice } from '../testDevice';
import type { Analytics } from './types';

const events: TestDevice['analytics'] = [];

export const analytics = {
  createClient: (client) => {
    let isTracking = false;
    const note = (event: string, properties?: unknown) => {
      if (isTracking) events.push({ client, event, properties });
    };
    return {
      initialise: async () => {},
      optIn: async () => {
        isTracking = true;
      },
      optOut: async () => {
        isTracking = false;
      },
      track: note,
      identify: async (userId) => note('$identify', { userId }),
      setUserProperty: (name, value) => note('$set', { [name]: value }),
      reset: () => note('$reset'),
    };
  },
} satisfies Analytics;

offerToTests('analytics', events);
