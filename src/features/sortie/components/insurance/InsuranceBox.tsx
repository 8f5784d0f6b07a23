import { StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { Button } from '@/components/buttons';
import { TouchableOpacity } from '@/components/buttons/presses';
import { CircularIcon } from '@/components/icons/CircularIcon';
import { IconBase } from '@/components/icons/IconBase';
import { commonFonts } from '@/components/styles/fonts';
import { flex } from '@/components/styles/layout';
import { appColors } from '@/core/palette';
import { elevationShadowStyle, moderateScale } from '@/core/sizes';
import { formatRpaName, formatRpaSerialNumber, formatShortPersonName } from '../../rules/formatters';
import { getInsuranceSetup } from '../../selectors/insurance';

const Party = ({ icon, name, detail }: { icon: string; name: string; detail: string }) => (
  <View style={styles.row}>
    <IconBase type={icon} size={50} />
    <View style={flex.flex_1}>
      <Text style={styles.text}>{name}</Text>
      <Text style={styles.detail}>{detail}</Text>
    </View>
  </View>
);

/** The pilot and the RPA that are being insured. */
export const InsuranceBox = ({ onTakePhoto, onBack }: { onTakePhoto: () => void; onBack: () => void }) => {
  const { pilot, craft, photos } = useSelector(getInsuranceSetup);
  return (
    <View style={styles.place}>
      {photos.length === 0 && (
        <TouchableOpacity accessibilityRole="button" onPress={onTakePhoto} style={styles.first}>
          <IconBase type="camera" size={50} color={appColors.rtfColor} />
          <Text style={styles.text}>Take Photo of RPA</Text>
        </TouchableOpacity>
      )}
      <View style={[styles.box, photos.length === 0 && styles.underCard]}>
        <Party icon="user" name={formatShortPersonName(pilot)} detail="Remote Pilot" />
        <Party icon="arrow-up" name={formatRpaName(craft)} detail={formatRpaSerialNumber(craft)} />
        <View>
          <Text style={styles.text}>RPAS Flight Coverage Insurance</Text>
          <Text style={styles.text}>Powered by Pay.Per.Fly</Text>
        </View>
        <View style={[styles.row, flex.justifySpaceBetween]}>
          <Button title="Back" color={appColors.gray2} onPress={onBack} style={styles.back} />
          {photos.length > 0 && (
            <TouchableOpacity accessibilityRole="button" accessibilityLabel="Take another photo" onPress={onTakePhoto}>
              <CircularIcon
                isFulfilled
                type="Feather"
                name="camera"
                iconSize={30}
                fulfilledIconColor={appColors.white}
                radius={moderateScale(28)}
              />
            </TouchableOpacity>
          )}
        </View>
      </View>
    </View>
  );
};

const PADDING = moderateScale(16);
const OVERLAP = moderateScale(50);
const white = { padding: PADDING, borderRadius: moderateScale(10), backgroundColor: appColors.white };

const styles = StyleSheet.create({
  place: { width: '90%', alignSelf: 'center' },
  first: { ...white, ...elevationShadowStyle(5), alignSelf: 'center', alignItems: 'center', zIndex: 1 },
  box: { ...white, gap: PADDING },
  underCard: { marginTop: -OVERLAP, paddingTop: OVERLAP + PADDING },
  row: { flexDirection: 'row', alignItems: 'center' },
  text: { ...commonFonts.textRegularDp16Black, textAlign: 'center' },
  detail: { ...commonFonts.textRegularDp14Black, textAlign: 'center' },
  back: { width: '40%' },
});
