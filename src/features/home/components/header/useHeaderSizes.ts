import { useScreenStatus } from '@/components/hooks/useScreenStatus';
import { useWindow } from '@/components/hooks/useWindow';
import { AvatarRatio, AvatarRatioLandscape } from '@/core/constants/layout';

/** A gloved finger needs as much, also where a phone held sideways leaves the header little height. */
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
