import { StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { OfflineCloudShadow } from '@/assets/imgs/offline/OfflineCloud';
import { Avatar } from '@/components/avatars/Avatar';
import { TouchableOpacity } from '@/components/buttons/presses';
import { commonFonts } from '@/components/styles/fonts';
import { AVATAR_TYPE } from '@/core/constants/layout';
import { fullNameOf } from '@/core/general';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getNetworkConnected } from '@/features/device/selectors';
import { getAuthUser } from '@/features/login/selectors';
import { getSelectedOrgDetail } from '@/features/missions/selectors/list';
import type { RootState } from '@/store/rootState';
import { getSyncStatusText } from '../../selectors/syncStatus';
import { getUnsyncedData } from '../../selectors/unsyncedData';

const getName = (state: RootState): string => {
  const organisation = getSelectedOrgDetail(state);
  if (organisation) return organisation.name ?? '';
  const user = getAuthUser(state);
  if (user?.defaultOrganisationId) return 'Loading Default Organisation';
  return user?.personalOrganisationId ? fullNameOf(user) : '';
};

type Props = {
  isMenuPanel: boolean;
  /** Without it the organisation cannot be switched. */
  onTogglePanel?: () => void;
  onClosePress: () => void;
};

/** The selected organisation, and whether the data on the device is in sync. */
export const SelectedOrganisation = ({ isMenuPanel, onTogglePanel, onClosePress }: Props) => {
  const name = useSelector(getName);
  const isConnected = useSelector(getNetworkConnected);
  const status = useSelector(getSyncStatusText);
  const unsynced = useSelector(getUnsyncedData) || 'no unsynced data';
  const color = { color: isMenuPanel ? appColors.black : appColors.white };
  return (
    <View style={[styles.frame, !isMenuPanel && styles.dark]}>
      <View style={styles.row}>
        <TouchableOpacity
          accessibilityRole="button"
          accessibilityLabel={`${name}, ${status}. Close menu`}
          onPress={onClosePress}
          style={styles.organisation}
        >
          <View style={!isConnected && styles.disc}>
            <View style={!isConnected && styles.faded}>
              <Avatar type={AVATAR_TYPE.ORGANISATION} size={SIZE} />
            </View>
            {!isConnected && (
              <View style={styles.cloud}>
                <OfflineCloudShadow width={moderateScale(40)} height={moderateScale(40)} />
              </View>
            )}
          </View>
          <View style={styles.texts}>
            <Text numberOfLines={2} style={[commonFonts.textBoldDp20Black, color]}>
              {name}
            </Text>
            <Text style={[commonFonts.textMediumDp12Black, color]}>{status}</Text>
          </View>
        </TouchableOpacity>
        {onTogglePanel && (
          <TouchableOpacity accessibilityRole="button" onPress={onTogglePanel} style={styles.toggle}>
            <Text style={styles.toggleTitle}>{isMenuPanel ? 'Switch\nOrganisation' : 'Menu'}</Text>
          </TouchableOpacity>
        )}
      </View>
      <Text
        style={[commonFonts.textBoldDp14Black, styles.unsynced, color]}
      >{`You have ${unsynced} on this device`}</Text>
    </View>
  );
};

const SIZE = moderateScale(50);

const styles = StyleSheet.create({
  frame: { padding: moderateScale(12), borderBottomWidth: moderateScale(1), borderBottomColor: '#DCDCDC' },
  dark: { borderBottomColor: '#505050' },
  row: { flexDirection: 'row', alignItems: 'center' },
  organisation: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: moderateScale(10) },
  disc: { borderRadius: SIZE / 2, backgroundColor: appColors.black },
  faded: { opacity: 0.5 },
  cloud: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center' },
  texts: { flex: 1 },
  toggle: {
    minWidth: moderateScale(80),
    minHeight: moderateScale(48),
    marginLeft: moderateScale(8),
    padding: moderateScale(6),
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: moderateScale(10),
    backgroundColor: appColors.white,
    borderWidth: 1,
    borderColor: appColors.gray4,
  },
  toggleTitle: { ...commonFonts.textMediumDp12Black, textAlign: 'center' },
  unsynced: { marginTop: moderateScale(10), textAlign: 'center' },
});
