import { useWindowDimensions } from 'react-native';
import { getCurrentScreenStatus } from '@/core/sizes';

/**
 * The screen's present size and orientation. A component that uses this is rendered again when the device is turned.
 */
export const useScreenStatus = () => {
  'use no memo'; // the sizes come from the device, which the compiler cannot see
  useWindowDimensions();
  return getCurrentScreenStatus();
};
