import { config } from '@/platform/config';
import { network } from '@/platform/network';
import type { NetworkReport } from '@/platform/network/types';
import { isSideLoadedVersion } from './config';

export type NetworkState = {
  isConnected: boolean;
  type: string;
  details: unknown;
  isInternetReachable: boolean | null;
};

/** In a side-loaded app only Wi-Fi and the mobile network count, not the link to a drone's controller. */
export const evaluateNetworkState = (
  { isConnected, type, details, isInternetReachable, isWifiEnabled }: NetworkReport,
  { isSideLoaded = false }: { isSideLoaded?: boolean } = {},
): NetworkState => {
  const connected = isConnected === true && type !== 'none' && type !== 'unknown';
  const counts = !isSideLoaded || type === 'cellular' || isWifiEnabled === true;
  return { isConnected: connected && counts, type, details, isInternetReachable };
};

export const getNetworkStateDescription = ({ isConnected, type, isInternetReachable }: NetworkState): string => {
  const internet = isInternetReachable === null ? 'unknown' : isInternetReachable ? 'reachable' : 'unreachable';
  return `${isConnected ? 'Connected' : 'Disconnected'} (type: ${type || 'unknown'}, internet: ${internet})`;
};

export const isDeviceCurrentlyOnline = async (): Promise<boolean> => {
  try {
    return evaluateNetworkState(await network.current(), { isSideLoaded: isSideLoadedVersion }).isConnected;
  } catch {
    return false;
  }
};

export const validateActualConnectivity = async (address = config.REACHABILITY_URL, limit = 5000): Promise<boolean> => {
  try {
    return (await fetch(address, { method: 'HEAD', signal: AbortSignal.timeout(limit) })).ok;
  } catch {
    return false;
  }
};
