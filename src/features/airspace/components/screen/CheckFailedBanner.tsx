import { useEffect } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { elevationShadowStyle, moderateScale } from '@/core/sizes';
import { updateAirspaceErrorMessage } from '../../actions';
import { getAirspaceErrorMessage } from '../../selectors';

/** A circle without a colour must not pass for a place without restrictions. Taps go through to the map. */
export const CheckFailedBanner = () => {
  const dispatch = useDispatch();
  const message = useSelector(getAirspaceErrorMessage);
  useEffect(() => {
    dispatch(updateAirspaceErrorMessage(null));
  }, [dispatch]);
  if (!message) return null;
  return (
    <View pointerEvents="none" style={styles.place}>
      <View accessible accessibilityRole="alert" style={styles.banner}>
        <Text style={[commonFonts.textBoldDp16White, styles.line]}>{message}</Text>
        <Text style={[commonFonts.textMediumDp14White, styles.line]}>Tap the map to try again.</Text>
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
