import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, Text, type TextStyle, View, type ViewStyle } from 'react-native';
import { DISABLED_OPACITY } from '@/core/constants/layout';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getTextColorOnFill } from '@/core/textColour';
import { deviceInfo } from '@/platform/deviceInfo';
import { IconFA } from '../icons/IconFA';
import { commonFonts } from '../styles/fonts';
import { TouchableOpacity } from './presses';

type Props = {
  name?: string;
  subTitle?: string;
  onPress?: () => void;
  disabled?: boolean;
  fulfilled?: boolean;
  /** Puts the icon at the right, as a button of its own that does not call `onPress`. */
  iconOnRight?: boolean;
  onRightIconPress?: () => void;
  /** The name of the icon at the right, for screen readers. */
  rightIconLabel?: string;
  backgroundColor?: string;
  fulfilledBackgroundColor?: string;
  iconBackgroundColor?: string;
  fulfilledIconBackgroundColor?: string;
  iconColor?: string;
  fulfilledIconColor?: string;
  icon?: string;
  fulfilledIcon?: string;
  /** Icon set of `IconFA`. */
  iconFamily?: string;
  /** Size of the icon. */
  fontSize?: number;
  boarder?: boolean;
  iconBoarder?: boolean;
  /** Shown before the title. */
  customIcon?: ReactNode;
  containerStyle?: StyleProp<ViewStyle>;
  iconContainerStyle?: StyleProp<ViewStyle>;
  fontStyle?: StyleProp<TextStyle>;
};

const { rtfColor, white } = appColors;

const lookOf = (given: Props) => {
  const accent = given.fulfilledBackgroundColor || given.fulfilledIconColor || rtfColor;
  const icon = given.icon || 'question';
  if (given.fulfilled)
    return {
      accent,
      fill: accent,
      circle: given.fulfilledIconBackgroundColor || given.iconColor || white,
      iconColor:
        given.fulfilledIconColor ||
        (given.fulfilledIconBackgroundColor ? getTextColorOnFill(given.fulfilledIconBackgroundColor) : rtfColor),
      icon: given.fulfilledIcon || icon,
    };
  const circle = given.iconBackgroundColor || given.fulfilledIconBackgroundColor || rtfColor;
  return {
    accent,
    fill: given.backgroundColor || given.iconColor || white,
    circle,
    iconColor: given.iconColor || getTextColorOnFill(circle),
    icon,
  };
};

export const BaseButton = (props: Props) => {
  const { name, subTitle, disabled, iconOnRight, iconFamily = 'FontAwesome5', fontSize = moderateScale(20) } = props;
  const { accent, fill, circle, iconColor, icon } = lookOf(props);

  const badge = (
    <View
      style={[
        styles.circle,
        { backgroundColor: circle },
        props.iconBoarder && { borderWidth: 2, borderColor: accent },
        props.iconContainerStyle,
      ]}
    >
      <IconFA name={icon} type={iconFamily} size={fontSize} color={iconColor} />
    </View>
  );

  return (
    <View
      style={[
        styles.frame,
        { backgroundColor: fill },
        props.boarder && { borderWidth: 2, borderColor: accent },
        disabled && styles.disabled,
        props.containerStyle,
      ]}
    >
      <TouchableOpacity
        accessibilityRole="button"
        aria-selected={props.fulfilled}
        disabled={disabled}
        onPress={props.onPress}
        style={styles.main}
      >
        {!iconOnRight && <View style={styles.iconArea}>{badge}</View>}
        <View style={styles.titleArea}>
          {props.customIcon}
          <View style={styles.titles}>
            <Text style={[styles.title, { color: getTextColorOnFill(fill) }, props.fontStyle]}>{name}</Text>
            {Boolean(subTitle) && <Text style={commonFonts.textRegularDp10Default}>{subTitle}</Text>}
          </View>
        </View>
      </TouchableOpacity>
      {iconOnRight && (
        <TouchableOpacity
          accessibilityRole="button"
          accessibilityLabel={props.rightIconLabel ?? icon.replaceAll('-', ' ')}
          disabled={disabled}
          onPress={props.onRightIconPress}
          style={styles.iconArea}
        >
          {badge}
        </TouchableOpacity>
      )}
    </View>
  );
};

const styles = StyleSheet.create({
  frame: {
    flexDirection: 'row',
    width: '100%',
    minHeight: moderateScale(60),
    borderRadius: moderateScale(10),
  },
  main: { flex: 1, flexDirection: 'row', alignItems: 'center' },
  disabled: { opacity: DISABLED_OPACITY },
  iconArea: { width: '20%', alignItems: 'center', justifyContent: 'center' },
  circle: {
    width: moderateScale(40),
    height: moderateScale(40),
    borderRadius: moderateScale(20),
    alignItems: 'center',
    justifyContent: 'center',
    overflow: 'hidden',
  },
  titleArea: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    paddingHorizontal: moderateScale(10),
    ...(deviceInfo.os === 'ios' && { height: moderateScale(20) }),
  },
  titles: { flex: 1 },
  title: { ...commonFonts.textMediumDp14Black, width: '100%' },
});
