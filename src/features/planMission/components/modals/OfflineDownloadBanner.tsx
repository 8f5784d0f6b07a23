import { StyleSheet, Text, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { Button } from '@/components/buttons/Button';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { getNetworkConnected } from '@/features/device/selectors';
import { getSelectedOrg } from '@/features/missions/selectors/list';
import { prepareSelectedOrgOfflineModeData } from '@/features/offlineMode/actions';
import { GAP } from '../styles';

/** Says that the data for offline planning is missing. With a connection the form works without it. */
export const OfflineDownloadBanner = () => {
  const dispatch = useDispatch();
  const orgId = useSelector(getSelectedOrg);
  const isConnected = useSelector(getNetworkConnected);
  return (
    <View style={own.banner}>
      <Text accessibilityRole="alert" style={own.text}>
        The data for planning offline has not been downloaded.{!isConnected && ' Connect to try again.'}
      </Text>
      {isConnected && typeof orgId === 'number' && (
        <Button
          title="Retry"
          color={appColors.white}
          autoHeight
          onPress={() => dispatch(prepareSelectedOrgOfflineModeData(orgId))}
          style={own.button}
        />
      )}
    </View>
  );
};

const own = StyleSheet.create({
  banner: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: GAP,
    paddingHorizontal: GAP * 1.5,
    paddingVertical: GAP / 2,
    backgroundColor: appColors.syncBannerGrey,
  },
  text: { ...commonFonts.textMediumDp14White, flex: 1 },
  button: { minHeight: 44, paddingHorizontal: GAP * 2 },
});
