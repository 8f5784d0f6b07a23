import * as ScreenOrientation from 'expo-screen-orientation';
import { Dimensions } from 'react-native';
import type { Orientation, OrientationName } from './types';

const NAMES: Record<ScreenOrientation.Orientation, OrientationName> = {
  [ScreenOrientation.Orientation.UNKNOWN]: 'UNKNOWN',
  [ScreenOrientation.Orientation.PORTRAIT_UP]: 'PORTRAIT',
  [ScreenOrientation.Orientation.PORTRAIT_DOWN]: 'PORTRAIT-UPSIDEDOWN',
  [ScreenOrientation.Orientation.LANDSCAPE_LEFT]: 'LANDSCAPE-LEFT',
  [ScreenOrientation.Orientation.LANDSCAPE_RIGHT]: 'LANDSCAPE-RIGHT',
};

export const orientation = {
  dimensions: () => ({ window: Dimensions.get('window'), screen: Dimensions.get('screen') }),
  watchDimensions: (listener) => {
    const subscription = Dimensions.addEventListener('change', listener);
    return () => subscription.remove();
  },
  watch: (listener) => {
    const subscription = ScreenOrientation.addOrientationChangeListener(({ orientationInfo }) =>
      listener(NAMES[orientationInfo.orientation]),
    );
    return () => subscription.remove();
  },
  unlock: () => ScreenOrientation.unlockAsync(),
} satisfies Orientation;
