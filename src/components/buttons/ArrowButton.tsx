import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import Svg, { Path } from 'react-native-svg';
import { DISABLED_OPACITY } from '@/core/constants/layout';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { CircularIcon, type CircularIconProps } from '../icons/CircularIcon';
import { SpinningIcon } from '../icons/SpinningIcon';
import {
  commonFonts,
  commonOptionLabel,
  commonOptionLabelFulfilled,
  commonOptionSubLabelFulfilled,
  commonOptionSubLabelOptional,
  commonOptionSubLabelRequired,
  commonSmallerOptionSubLabelGray2,
} from '../styles/fonts';
import { TouchableOpacity } from './presses';

type ArrowProps = {
  customContainerStyle?: StyleProp<ViewStyle>;
  /** Has no effect: the shape always fills its row. */
  width?: number;
};

type Props = ArrowProps &
  CircularIconProps & {
    label?: string;
    subLabel?: string;
    /** Keeps the second line even when it is empty. */
    subLabelReserved?: boolean;
    required?: boolean;
    optionalSubtitle?: string;
    customOptionalSubtitle?: string;
    customOptionalSubtitleLoading?: boolean;
    /** Text before the icon, for example how many more items were chosen. */
    fulfilledInfo?: string;
    onPress?: () => void;
    disabled?: boolean;
  };

/** The shape behind an `ArrowButton`. */
export const Arrow = ({ customContainerStyle }: ArrowProps) => (
  <View style={[styles.arrow, customContainerStyle]}>
    <View style={styles.bar} />
    <Svg width={moderateScale(36)} height="100%" viewBox="0 0 36 60" preserveAspectRatio="none" aria-hidden>
      <Path d="M0 0H15L35 30 15 60H0z" fill={shade} />
      <Path d="M18 0H36V60H18L38 30z" fill={shade} opacity={0.5} />
    </Svg>
  </View>
);

const subLabelStyle = ({ isFulfilled, required }: Props) => {
  if (isFulfilled) return commonOptionSubLabelFulfilled;
  return required ? commonOptionSubLabelRequired : commonOptionSubLabelOptional;
};

/** A row that opens a choice and shows what was chosen. */
export const ArrowButton = (props: Props) => {
  const { label, subLabel, subLabelReserved = true, isFulfilled, fulfilledInfo, disabled } = props;
  return (
    <TouchableOpacity
      accessibilityRole="button"
      disabled={disabled}
      onPress={props.onPress}
      style={[styles.row, disabled && styles.disabled]}
    >
      <View style={styles.shape}>
        <Arrow customContainerStyle={props.customContainerStyle} />
      </View>
      <View style={styles.labels}>
        <Text style={isFulfilled ? commonOptionLabelFulfilled : commonOptionLabel}>{label}</Text>
        {subLabelReserved && <Text style={subLabelStyle(props)}>{subLabel}</Text>}
        {Boolean(props.optionalSubtitle) && (
          <Text style={commonSmallerOptionSubLabelGray2}>{props.optionalSubtitle}</Text>
        )}
        {Boolean(props.customOptionalSubtitle) && (
          <View style={styles.subtitle}>
            <Text style={commonSmallerOptionSubLabelGray2}>{props.customOptionalSubtitle}</Text>
            {props.customOptionalSubtitleLoading && <SpinningIcon size={moderateScale(11)} color={appColors.gray2} />}
          </View>
        )}
      </View>
      {Boolean(fulfilledInfo) && (
        <Text style={[styles.info, { color: props.fulfilledBackgroundColor || appColors.rtfColor }]}>
          {fulfilledInfo}
        </Text>
      )}
      <CircularIcon {...props} style={[styles.icon, props.style]} />
    </TouchableOpacity>
  );
};

const HEIGHT = moderateScale(60);
const shade = appColors.inputBackground;

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    justifyContent: 'space-between',
    width: '100%',
    minHeight: HEIGHT,
    paddingHorizontal: moderateScale(10),
    borderRadius: moderateScale(10),
    backgroundColor: appColors.white,
  },
  disabled: { opacity: DISABLED_OPACITY },
  shape: { ...StyleSheet.absoluteFill, borderRadius: moderateScale(10), overflow: 'hidden' },
  labels: { flex: 1, justifyContent: 'center', paddingVertical: moderateScale(5) },
  subtitle: { flexDirection: 'row', alignItems: 'center', gap: moderateScale(4) },
  info: {
    ...commonFonts.textBoldDp14Default,
    alignSelf: 'center',
    marginHorizontal: moderateScale(8),
    textAlign: 'right',
  },
  icon: { alignSelf: 'center' },

  arrow: { flexDirection: 'row', width: '100%', height: '100%', minHeight: HEIGHT, overflow: 'hidden' },
  bar: { flex: 1, backgroundColor: shade },
});
