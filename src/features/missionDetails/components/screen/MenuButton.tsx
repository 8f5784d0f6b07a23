import { StyleSheet, View } from 'react-native';
import Animated from 'react-native-reanimated';
import { useSelector } from 'react-redux';
import { Avatar } from '@/components/avatars/Avatar';
import { TouchableOpacity } from '@/components/buttons/presses';
import { IconFA } from '@/components/icons/IconFA';
import { SpinningIcon } from '@/components/icons/SpinningIcon';
import { AVATAR_TYPE } from '@/core/constants/layout';
import { appColors } from '@/core/palette';
import { CloudOffline } from '@/features/home/components/CloudOffline';
import { pulse } from '@/features/home/components/header/OrganisationLogo';
import { getCurrentMissionId } from '@/features/missions/selectors/selection';
import { getHasSyncError, getIsMissionBusy, getIsSyncPending } from '../../selectors';

/** The organisation's logo. It shows the state of the mission's sync and opens the side menu. */
export const MenuButton = ({ size, onPress }: { size: number; onPress: () => void }) => {
  const isBusy = useSelector(getIsMissionBusy);
  const isPending = useSelector(getIsSyncPending);
  const hasError = useSelector(getHasSyncError);
  const isOnDeviceOnly = typeof useSelector(getCurrentMissionId) === 'string';
  const icon = size * 0.32;
  const disc = { width: size / 2, height: size / 2, borderRadius: size / 4 };

  return (
    <TouchableOpacity accessibilityRole="button" accessibilityLabel="Menu" hitSlop={8} onPress={onPress}>
      <Avatar type={AVATAR_TYPE.ORGANISATION} size={size} />
      {isBusy && (
        <Animated.View role="img" aria-label="Syncing" style={[styles.badge, styles.busy, disc, pulse]}>
          <SpinningIcon size={icon} color={appColors.white} />
        </Animated.View>
      )}
      {isPending && !isBusy && (
        <View role="img" aria-label="Not synced yet" style={[styles.badge, styles.pending, disc]}>
          <IconFA type="FontAwesome5" name="sync-alt" size={icon} color={appColors.black} />
        </View>
      )}
      {isOnDeviceOnly && (
        <View style={[styles.badge, styles.beside]}>
          <CloudOffline size={size / 2} />
        </View>
      )}
      {hasError && (
        <Animated.View role="img" aria-label="Sync failed" style={[styles.badge, styles.beside, disc, pulse]}>
          <IconFA
            type="FontAwesome5"
            name="exclamation-triangle"
            size={size * 0.4}
            color={appColors.exclamationYellow}
          />
        </Animated.View>
      )}
    </TouchableOpacity>
  );
};

const styles = StyleSheet.create({
  badge: { position: 'absolute', right: -4, bottom: -2, alignItems: 'center', justifyContent: 'center' },
  beside: { right: '55%' },
  busy: { backgroundColor: appColors.gray1 },
  pending: { backgroundColor: appColors.white },
});
