export type PositionCoordinates = {
  latitude: number;
  longitude: number;
  /** In metres. */
  accuracy: number | null;
  altitude: number | null;
  altitudeAccuracy: number | null;
  /** In degrees from north. */
  heading: number | null;
  /** In metres per second. */
  speed: number | null;
};

export type DevicePosition = {
  coords: PositionCoordinates;
  /** In milliseconds since the epoch. */
  timestamp: number;
};

/** `code` as in a browser: 1 permission denied, 2 no position to be had, 3 too late. */
export type PositionError = Error & { code: number };

export type PositionOptions = {
  enableHighAccuracy?: boolean;
  /** How long to wait for a position, in ms. */
  timeout?: number;
  /** How old a position from the cache may be, in ms. */
  maximumAge?: number;
  /** A watch reports after a move of so many metres. */
  distanceFilter?: number;
  /** A watch reports no more often than this, in ms. */
  interval?: number;
  fastestInterval?: number;
};

export type TrackOptions = PositionOptions & {
  /** The notification that Android shows while the track is recorded. */
  notice: { title: string; body: string };
};

export type Position = {
  /** Fails with a `PositionError`. */
  current(options?: PositionOptions): Promise<DevicePosition>;
  /** Returns a function that ends the watch. An error does not end it. */
  watch(
    onPosition: (position: DevicePosition) => void,
    onError: (error: PositionError) => void,
    options?: PositionOptions,
  ): () => void;

  /**
   * A watch that continues while the app is in the background, if that is permitted. There is one at a time. On phones
   * it outlives the app: after the app's next start, either continue it with this call or end it with `endLeftTrack`.
   */
  track(
    onPosition: (position: DevicePosition) => void,
    onError: (error: PositionError) => void,
    options: TrackOptions,
  ): () => void;
  endLeftTrack(): Promise<void>;
  /**
   * Call it once, before the root component is registered: the system may start the app only to deliver a position.
   */
  prepareTrack(): void;
};
