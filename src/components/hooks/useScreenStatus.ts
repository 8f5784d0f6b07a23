import { useWindowDimensions } from 'react-native';
import { getCurrentScreenStatus } from '@/core/sizes';

/** The screen as it is now; a component that uses it is drawn anew when the device is turned. */
export const useScreenStatus = () => {
  'use no memo'; // the sizes come from the device, which the compiler cannot see
  useWindowDimensions();
  return getCurrentScreenStatus();
};
