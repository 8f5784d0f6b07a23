/** The device's own report about its connection. The app draws its conclusions from it elsewhere. */
export type NetworkReport = {
  isConnected: boolean | null;
  /** "none", "unknown", "cellular", "wifi", "ethernet", "bluetooth", "wimax", "vpn" or "other". */
  type: string;
  details: unknown;
  isInternetReachable: boolean | null;
  /** Known on Android only. A browser reports the same as for `isConnected`. */
  isWifiEnabled?: boolean;
};

export type NetworkMonitorSettings = {
  reachabilityUrl: string;
  /** How long to wait, in ms, before the next probe: while unreachable, and while reachable. */
  unreachableInterval: number;
  reachableInterval: number;
  /** How long one probe may take, in ms. */
  requestTimeout: number;
};

export type Network = {
  /** Call it once, before the first report. Only an answer with status 204 counts as reachable. */
  configure(settings: NetworkMonitorSettings): void;
  current(): Promise<NetworkReport>;
  /** Reports every change; the first report may be the current state. Returns a function that ends the watch. */
  watch(listener: (report: NetworkReport) => void): () => void;
};
