import { useSelector } from 'react-redux';
import { getDeviceDimensions } from '@/features/device/selectors';

/** The window as it is now, for sizes that follow a rotation. */
export const useWindow = () => {
  const { width, height } = useSelector(getDeviceDimensions).window;
  return { width, height, isLandscape: width >= height };
};
