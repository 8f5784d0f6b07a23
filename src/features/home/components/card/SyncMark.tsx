import { StyleSheet, View } from 'react-native';
import { IconFA } from '@/components/icons/IconFA';
import { CustomSpinningIcon } from '@/components/icons/SpinningIcon';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import type { SyncState } from '../../rules/missionCard';
import { CloudOffline } from '../CloudOffline';

const { black, requiredTextColor } = appColors;

const MARKS = {
  unableToSync: { label: 'Unable to sync', type: 'FontAwesome5', name: 'exclamation-triangle', color: black, size: 20 },
  syncFailed: {
    label: 'Sync failed',
    type: 'FontAwesome5',
    name: 'exclamation-circle',
    color: requiredTextColor,
    size: 20,
  },
  syncing: { label: 'Syncing', type: 'FontAwesome5', name: 'sync-alt', color: black, size: 20 },
  notSynced: { label: 'Not synced yet', type: 'FontAwesome5', name: 'sync-alt', color: black, size: 20 },
  locked: { label: 'Locked', type: 'FontAwesome5', name: 'lock', color: black, size: 20 },
  unsupported: { label: 'Not supported', type: 'FontAwesome6', name: 'plane-slash', color: black, size: 30 },
};

export const SyncMark = ({ state }: { state: SyncState }) => {
  if (state === 'onDeviceOnly')
    return (
      <View style={styles.mark}>
        <CloudOffline size={moderateScale(20)} />
      </View>
    );
  const { label, size, ...icon } = MARKS[state];
  const Icon = state === 'syncing' ? CustomSpinningIcon : IconFA;
  return (
    <View accessible accessibilityRole="image" accessibilityLabel={label} style={[styles.mark, styles.disc]}>
      <Icon {...icon} size={moderateScale(size)} />
    </View>
  );
};

const styles = StyleSheet.create({
  mark: { position: 'absolute', right: moderateScale(6), bottom: moderateScale(6) },
  /** White, so that the icon can be seen on a card of any colour. */
  disc: { padding: moderateScale(3), borderRadius: moderateScale(30), backgroundColor: appColors.white },
});
