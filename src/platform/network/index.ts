import NetInfo from '@react-native-community/netinfo';
import type { Network } from './types';

export const network = {
  configure: ({ reachabilityUrl, unreachableInterval, reachableInterval, requestTimeout }) =>
    NetInfo.configure({
      reachabilityUrl,
      reachabilityTest: async ({ status }) => status === 204,
      reachabilityShortTimeout: unreachableInterval,
      reachabilityLongTimeout: reachableInterval,
      reachabilityRequestTimeout: requestTimeout,
      reachabilityShouldRun: () => true,
      shouldFetchWiFiSSID: false,
      useNativeReachability: false,
    }),
  current: () => NetInfo.fetch(),
  watch: (listener) => NetInfo.addEventListener(listener),
} satisfies Network;
