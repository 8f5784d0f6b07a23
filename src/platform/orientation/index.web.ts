import type { Dimensions, Orientation, OrientationName } from './types';

/**
 * The browser's window counts as the whole screen of the phone that it plays, whatever the size of the real screen.
 */
const dimensions = (): Dimensions => {
  const { innerWidth: width, innerHeight: height, devicePixelRatio: scale } = window;
  const size = { width, height, scale, fontScale: 1 };
  return { window: size, screen: size };
};

const nameNow = (): OrientationName => (window.innerWidth >= window.innerHeight ? 'LANDSCAPE-LEFT' : 'PORTRAIT');

const onResize = (listener: () => void) => {
  window.addEventListener('resize', listener);
  return () => window.removeEventListener('resize', listener);
};

export const orientation = {
  dimensions,
  watchDimensions: (listener) => onResize(() => listener(dimensions())),
  watch: (listener) => {
    let last = nameNow();
    return onResize(() => {
      const now = nameNow();
      if (now !== last) listener(now);
      last = now;
    });
  },
  unlock: async () => {},
} satisfies Orientation;
