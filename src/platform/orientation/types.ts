export type Size = { width: number; height: number; scale: number; fontScale: number };
export type Dimensions = { window: Size; screen: Size };

export type OrientationName = 'PORTRAIT' | 'PORTRAIT-UPSIDEDOWN' | 'LANDSCAPE-LEFT' | 'LANDSCAPE-RIGHT' | 'UNKNOWN';

export type Orientation = {
  dimensions(): Dimensions;
  watchDimensions(listener: (dimensions: Dimensions) => void): () => void;
  /** Reports the app's orientation on every change. */
  watch(listener: (orientation: OrientationName) => void): () => void;
  /** Lets the app turn with the device. */
  unlock(): Promise<void>;
};
