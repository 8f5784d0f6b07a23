import { useScreenStatus } from '@/components/hooks/useScreenStatus';
import { useWindow } from '@/components/hooks/useWindow';
import { AvatarRatio, AvatarRatioLandscape } from '@/core/constants/layout';

/** The smallest button that can be pressed with gloves on, even in the low header of a phone in landscape. */
const LEAST_TARGET = 44;

export const useHeaderSizes = () => {
  const { height } = useWindow();
  const { deviceLandscape, tabletFactor } = useScreenStatus();
  const ratio = deviceLandscape && !tabletFactor ? AvatarRatioLandscape : AvatarRatio;
  return {
    bar: Math.max(height * 0.07, LEAST_TARGET),
    avatar: Math.max(height * 0.1 * ratio, LEAST_TARGET),
    icon: height * 0.05 * ratio,
  };
};
