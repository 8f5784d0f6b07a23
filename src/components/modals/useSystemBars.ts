import { useContext } from 'react';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { moderateScale } from '@/core/sizes';
import { deviceInfo } from '@/platform/deviceInfo';
import { BADGE_SIZE } from './styles';

const NONE = { top: 0, right: 0, bottom: 0, left: 0 };

/** Padding that keeps what is drawn over the whole window clear of notches and system bars. */
export const useSystemBars = () => {
  const { top, right, bottom, left } = useContext(SafeAreaInsetsContext) ?? NONE;
  // Half of the badge stands above its box.
  const aboveBox = top + BADGE_SIZE / 2;
  return {
    besideBars: { paddingTop: top, paddingRight: right, paddingBottom: bottom, paddingLeft: left },
    belowBars: {
      paddingTop: deviceInfo.os === 'ios' ? Math.max(aboveBox, moderateScale(80)) : aboveBox,
      paddingBottom: bottom,
    },
  };
};
