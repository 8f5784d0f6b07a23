import { offerToTests } from '../testDevice';
import { cutRequests } from './cutRequests';
import type { Network, NetworkMonitorSettings, NetworkReport } from './types';

const listeners = new Set<(report: NetworkReport) => void>();

let settings: NetworkMonitorSettings | undefined;
let isReachable: boolean | null = null;
let isCut = false;
let timer: ReturnType<typeof setTimeout> | undefined;
/** The number of the newest probe. The results of older ones are ignored. */
let newest = 0;

const report = (): NetworkReport => {
  const hasNetwork = navigator.onLine && !isCut;
  const isConnected = hasNetwork && isReachable !== false;
  return {
    isConnected,
    type: hasNetwork ? 'wifi' : 'none',
    details: null,
    isInternetReachable: hasNetwork ? isReachable : false,
    isWifiEnabled: isConnected,
  };
};

let told = report();

const tell = () => {
  const now = report();
  if (now.isConnected === told.isConnected && now.isInternetReachable === told.isInternetReachable) return;
  told = now;
  for (const listener of listeners) listener(now);
};

const ask = async ({ reachabilityUrl, requestTimeout }: NetworkMonitorSettings) => {
  const signal = AbortSignal.timeout(requestTimeout);
  try {
    return (await fetch(reachabilityUrl, { method: 'HEAD', cache: 'no-store', signal })).status === 204;
  } catch {
    return false;
  }
};

/** Starts probing again after the network has appeared, disappeared or changed. */
const restart = () => {
  clearTimeout(timer);
  newest += 1;
  isReachable = null;
  tell();
  if (listeners.size && navigator.onLine && !isCut) probe();
};

const probe = async () => {
  if (!settings) return;
  newest += 1;
  const own = newest;
  const found = await ask(settings);
  if (own !== newest) return;
  isReachable = found;
  tell();
  timer = setTimeout(probe, found ? settings.reachableInterval : settings.unreachableInterval);
};

window.addEventListener('online', restart);
window.addEventListener('offline', restart);

export const network = {
  configure: (given) => {
    settings = given;
    restart();
  },
  current: async () => report(),
  watch: (listener) => {
    listeners.add(listener);
    if (listeners.size === 1) restart();
    return () => {
      listeners.delete(listener);
      if (listeners.size === 0) restart();
    };
  },
} satisfies Network;

offerToTests('network', {
  setOffline: (isOffline) => {
    isCut = isOffline;
    cutRequests(isOffline);
    restart();
  },
});
