import { StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useDispatch, useSelector } from 'react-redux';
import { TouchableOpacity } from '@/components/buttons/presses';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { elevationShadowStyle, moderateScale } from '@/core/sizes';
import { getMapStyleLoading } from '@/features/asyncState/selectors';
import { getNetworkConnected } from '@/features/device/selectors';
import { getRawMapStyle, updateMapStyleJurisdictions } from '@/features/map/actions';
import { NoticeLayerStatus } from '@/features/map/types';
import { getSelectedOrg } from '@/features/missions/selectors/list';
import { alerts } from '@/platform/alerts';

const ABOVE_TIME_BOX = moderateScale(44);

/** Shown if a map can draw notices only as outlines. Offers to load the organisation's style again. */
export const NoticeLayerStatusBanner = ({ status }: { status: NoticeLayerStatus }) => {
  const dispatch = useDispatch();
  const { bottom } = useSafeAreaInsets();
  const isLoading = useSelector(getMapStyleLoading);
  const isConnected = useSelector(getNetworkConnected);
  const orgId = useSelector(getSelectedOrg);
  if (status !== NoticeLayerStatus.DEGRADED) return null;

  const refresh = () => {
    if (!isConnected) alerts.show('Unable to refresh');
    else if (typeof orgId === 'number') {
      dispatch(updateMapStyleJurisdictions(null)); // otherwise the style counts as loaded
      dispatch(getRawMapStyle(orgId));
    }
  };
  return (
    <View pointerEvents="box-none" style={[styles.place, { bottom: Math.max(bottom + 16, ABOVE_TIME_BOX) }]}>
      <TouchableOpacity
        accessibilityRole="button"
        accessibilityLabel="Refresh Map Styles"
        disabled={isLoading}
        hitSlop={12}
        onPress={refresh}
        style={styles.pill}
      >
        <Text style={commonFonts.textMediumDp14White}>{isLoading ? 'Refreshing…' : 'Refresh Map Styles'}</Text>
      </TouchableOpacity>
    </View>
  );
};

const styles = StyleSheet.create({
  place: { position: 'absolute', left: 0, right: 0, alignItems: 'center' },
  pill: {
    minHeight: 48,
    justifyContent: 'center',
    paddingHorizontal: moderateScale(20),
    borderRadius: 24,
    backgroundColor: appColors.continueBlue,
    ...elevationShadowStyle(5),
  },
});
