import type { LayoutChangeEvent, ViewStyle } from 'react-native';
import { deviceInfo } from '@/platform/deviceInfo';
import { orientation } from '@/platform/orientation';

export const deviceDimensions = () => orientation.dimensions();

export const getCurrentScreenStatus = () => {
  const { width, height } = deviceDimensions().screen;
  return { deviceLandscape: width > height, tabletFactor: Math.min(width, height) >= 600, width, height };
};

/** Adapts a size designed for a screen 350 points wide. Phones take half of the difference, tablets less. */
export const moderateScale = (size: number): number => {
  if (typeof size !== 'number') return 0;
  const { tabletFactor, width, height } = getCurrentScreenStatus();
  return size + ((Math.min(width, height) * size) / 350 - size) * (tabletFactor ? 0.22 : 0.5);
};

export const windowPercentage = (axis: 'width' | 'height', percent: number): number =>
  ((deviceDimensions().window[axis] ?? 0) * percent) / 100;

// These three keep the window as it was at the start, so that a layout does not jump when the device is turned.
const { width, height } = deviceDimensions().window;
export const responsiveHeight = (percent: number) => (height * percent) / 100;
export const responsiveWidth = (percent: number) => (width * percent) / 100;
/** @public */
export const responsiveFontSize = (percent: number) => (Math.hypot(width, height) * percent) / 100;

export const elevationShadowStyle = (elevation: number): ViewStyle => {
  switch (deviceInfo.os) {
    case 'android':
      return { elevation };
    case 'ios':
      return {
        elevation,
        shadowColor: '#000',
        shadowOffset: { width: 0, height: 0.5 * elevation },
        shadowOpacity: 0.3,
        shadowRadius: 0.8 * elevation,
      };
    default:
      return { boxShadow: `0 ${0.5 * elevation}px ${0.8 * elevation}px rgba(0, 0, 0, 0.3)` };
  }
};

/**
 * Whether a layout event tells a real size. In a browser, a screen that is covered by another gets the size 0. Such an
 * event has to be ignored, so that the last size stays, as on a phone.
 */
export const isLaidOut = ({ nativeEvent: { layout } }: LayoutChangeEvent): boolean =>
  layout.width > 0 || layout.height > 0;
