import { useEffect } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { elevationShadowStyle, moderateScale } from '@/core/sizes';
import { getAirspaceCheckLoading } from '@/features/asyncState/selectors';
import { updateAirspaceErrorMessage } from '../../actions';
import { NO_CURRENT_CHECK_LABEL } from '../../rules/labels';
import { getAirspaceCheckResult, getAirspaceErrorMessage, getAirspaceQueryFeatures } from '../../selectors';

/**
 * Warns that there is no current check: a circle without a colour could be taken for a place without restrictions.
 * Taps go through to the map.
 */
export const CheckFailedBanner = () => {
  const dispatch = useDispatch();
  const failure = useSelector(getAirspaceErrorMessage);
  const isUnchecked = useSelector(getAirspaceCheckResult) === undefined;
  const hasArea = useSelector(getAirspaceQueryFeatures).length > 0;
  const isLoading = useSelector(getAirspaceCheckLoading);
  const message = failure ?? (hasArea && isUnchecked && !isLoading ? NO_CURRENT_CHECK_LABEL : null);
  useEffect(() => {
    dispatch(updateAirspaceErrorMessage(null));
  }, [dispatch]);
  if (!message) return null;
  return (
    <View pointerEvents="none" style={styles.place}>
      <View accessible accessibilityRole="alert" style={styles.banner}>
        <Text style={[commonFonts.textBoldDp16White, styles.line]}>{message}</Text>
        <Text style={[commonFonts.textMediumDp14White, styles.line]}>Tap the map to check again.</Text>
      </View>
    </View>
  );
};

const styles = StyleSheet.create({
  place: { position: 'absolute', top: '14%', left: '18%', right: '18%', alignItems: 'center' },
  banner: {
    ...elevationShadowStyle(5),
    padding: moderateScale(10),
    borderRadius: moderateScale(10),
    backgroundColor: appColors.cancelRed,
  },
  line: { textAlign: 'center' },
});
