import { StyleSheet, Text, View } from 'react-native';
import { TouchableOpacity } from '@/components/buttons/presses';
import { CircularIcon } from '@/components/icons/CircularIcon';
import { SpinningIcon } from '@/components/icons/SpinningIcon';
import { commonFonts } from '@/components/styles/fonts';
import { DISABLED_OPACITY } from '@/core/constants/layout';
import { capitaliseWords } from '@/core/general';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import type { AirspaceCheckUIValue } from '@/features/airspace/types';
import { CloudOffline } from '@/features/home/components/CloudOffline';

type Props = {
  title: string;
  detail: string;
  needsAttention?: boolean;
  /** Whether `detail` is an error, which stays readable even while the row is disabled. */
  hasFailed?: boolean;
  look: AirspaceCheckUIValue;
  isBusy: boolean;
  disabled: boolean;
  onPress: () => void;
};

export const FooterRow = ({ title, detail, needsAttention, hasFailed, look, isBusy, disabled, onPress }: Props) => (
  <TouchableOpacity
    accessibilityRole="button"
    accessibilityLabel={detail ? `${title}, ${detail}` : title}
    aria-busy={isBusy}
    disabled={disabled}
    onPress={onPress}
    style={[styles.row, disabled && !hasFailed && styles.disabled]}
  >
    <View style={styles.texts}>
      <Text style={commonFonts.textBoldDp16Black}>{capitaliseWords(title)}</Text>
      {detail !== '' && (
        <Text
          numberOfLines={2}
          style={[commonFonts.textRegularDp14Black, (needsAttention || hasFailed) && styles.attention]}
        >
          {capitaliseWords(detail)}
        </Text>
      )}
    </View>
    {isBusy ? (
      <SpinningIcon size={moderateScale(30)} color={appColors.gray1} />
    ) : (
      <CircularIcon
        type="FontAwesome"
        name={look.icon || 'chevron-right'}
        iconColor={look.color}
        backgroundColor={look.backgroundColor}
        borderColor={look.borderColor}
        borderStyle={look.borderStyle}
        borderWidth={look.borderWidth}
        style={styles.icon}
      />
    )}
  </TouchableOpacity>
);

export const OfflineRow = () => (
  <View accessible aria-disabled style={[styles.row, styles.disabled]}>
    <Text style={[commonFonts.textBoldDp16Black, styles.texts]}>Offline</Text>
    <CloudOffline size={moderateScale(35)} />
  </View>
);

const styles = StyleSheet.create({
  row: {
    width: '92%',
    minHeight: moderateScale(53),
    paddingHorizontal: moderateScale(10),
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'center',
    borderRadius: moderateScale(10),
    backgroundColor: appColors.inputBackground,
  },
  disabled: { opacity: DISABLED_OPACITY },
  texts: { flex: 1 },
  icon: { alignSelf: 'center' },
  attention: { color: appColors.requiredTextColor },
});
