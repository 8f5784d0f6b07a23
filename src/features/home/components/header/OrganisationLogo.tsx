import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated from 'react-native-reanimated';
import { useSelector } from 'react-redux';
import { Logo } from '@/assets/imgs/Logo';
import { Avatar } from '@/components/avatars/Avatar';
import { TouchableOpacity } from '@/components/buttons/presses';
import { IconFA } from '@/components/icons/IconFA';
import { SpinningIcon } from '@/components/icons/SpinningIcon';
import { AVATAR_TYPE } from '@/core/constants/layout';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getSelectedOrg } from '@/features/missions/selectors/list';
import { getIsHomeBusy, getRequiresSyncing } from '../../selectors/header';
import { useHeaderSizes } from './useHeaderSizes';

export const pulse = {
  animationName: { '50%': { transform: [{ scale: 1.1 }] } },
  animationDuration: 800,
  animationTimingFunction: 'ease-in',
  animationIterationCount: 'infinite',
} as const;

/** Opens the side menu, and shows whether there is something to sync. */
export const OrganisationLogo = ({ onPress }: { onPress: () => void }) => {
  const [isPictureLoading, setPictureLoading] = useState(false);
  const selected = useSelector(getSelectedOrg);
  const isBusy = useSelector(getIsHomeBusy) || isPictureLoading;
  const requiresSyncing = useSelector(getRequiresSyncing);
  const { avatar, icon } = useHeaderSizes();

  const renderLogo = () => {
    if (!selected)
      return (
        <View style={[styles.own, { width: avatar, height: avatar, borderRadius: avatar / 2 }]}>
          <Logo />
        </View>
      );
    return (
      <>
        <Avatar
          type={AVATAR_TYPE.ORGANISATION}
          size={avatar}
          onLoadStart={() => setPictureLoading(true)}
          onLoadEnd={() => setPictureLoading(false)}
        />
        {isBusy && (
          <Animated.View style={[styles.badge, styles.busy, pulse]}>
            <View style={styles.bar} />
            <SpinningIcon size={icon} color={appColors.white} />
          </Animated.View>
        )}
        {requiresSyncing && !isBusy && (
          <View style={[styles.badge, styles.pending]}>
            <IconFA type="FontAwesome5" name="sync-alt" size={icon} color={appColors.black} />
          </View>
        )}
      </>
    );
  };

  return (
    <TouchableOpacity accessibilityRole="button" accessibilityLabel="Menu" onPress={onPress}>
      {renderLogo()}
    </TouchableOpacity>
  );
};

const styles = StyleSheet.create({
  own: { overflow: 'hidden' },
  badge: {
    position: 'absolute',
    right: 6,
    bottom: 0,
    borderRadius: 100,
    alignItems: 'center',
    justifyContent: 'center',
  },
  busy: { backgroundColor: appColors.black, opacity: 0.65 },
  bar: { position: 'absolute', width: moderateScale(4), height: moderateScale(10), backgroundColor: appColors.black },
  pending: { backgroundColor: appColors.white, opacity: 0.5 },
});
