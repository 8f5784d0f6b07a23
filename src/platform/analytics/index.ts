import { Mixpanel } from 'mixpanel-react-native';
import type { Analytics } from './types';

export const analytics = {
  createClient: (token) => {
    const client = new Mixpanel(token, true);
    return {
      initialise: () => client.init(),
      optIn: async () => client.optInTracking(),
      optOut: async () => client.optOutTracking(),
      track: (eventName, properties) => client.track(eventName, properties),
      identify: (userId) => client.identify(userId),
      setUserProperty: (name, value) => client.getPeople().set(name, value),
      reset: () => client.reset(),
    };
  },
} satisfies Analytics;
