import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import type { Picture } from '@/assets/picture';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getTextColorOnFill } from '@/core/textColour';
import { IconFA } from './IconFA';

export type CircularIconProps = {
  /** Chooses the fulfilled variant of every look below. */
  isFulfilled?: boolean;
  /** Half of the circle's width. */
  radius?: number;
  borderWidth?: number;
  iconSize?: number;
  fulfilledIconSize?: number;
  backgroundColor?: string;
  fulfilledBackgroundColor?: string;
  /** By default black or white, whichever is readable on the background. */
  iconColor?: string;
  fulfilledIconColor?: string;
  borderColor?: string;
  fulfilledBorderColor?: string;
  borderStyle?: ViewStyle['borderStyle'];
  fulfilledBorderStyle?: ViewStyle['borderStyle'];
  name?: string | Picture;
  fulfilledName?: string;
  /** Icon set of `IconFA`. */
  type?: string;
  fulfilledType?: string;
  /** A text in the circle instead of an icon. */
  text?: string;
  style?: StyleProp<ViewStyle>;
};

export const CircularIcon = ({
  isFulfilled = false,
  radius = moderateScale(20),
  borderWidth = moderateScale(1),
  iconSize = moderateScale(20),
  fulfilledIconSize = iconSize,
  backgroundColor = appColors.white,
  fulfilledBackgroundColor = appColors.rtfColor,
  iconColor = getTextColorOnFill(backgroundColor),
  fulfilledIconColor = getTextColorOnFill(fulfilledBackgroundColor),
  borderColor = appColors.documentation.defaultControlIconColor,
  fulfilledBorderColor = fulfilledBackgroundColor,
  borderStyle = 'solid',
  fulfilledBorderStyle = borderStyle,
  name,
  fulfilledName,
  type,
  fulfilledType = type,
  text,
  style,
}: CircularIconProps) => {
  const color = isFulfilled ? fulfilledIconColor : iconColor;
  const circle: ViewStyle = {
    width: radius * 2,
    height: radius * 2,
    borderRadius: radius,
    borderWidth,
    backgroundColor: isFulfilled ? fulfilledBackgroundColor : backgroundColor,
    borderColor: isFulfilled ? fulfilledBorderColor : borderColor,
    borderStyle: isFulfilled ? fulfilledBorderStyle : borderStyle,
  };
  return (
    <View style={[styles.circle, circle, style]}>
      {text ? (
        <Text style={{ color }}>{text}</Text>
      ) : (
        <IconFA
          type={isFulfilled ? fulfilledType : type}
          name={isFulfilled && typeof name !== 'function' ? (fulfilledName ?? name) : name}
          color={color}
          size={isFulfilled ? fulfilledIconSize : iconSize}
        />
      )}
    </View>
  );
};

const styles = StyleSheet.create({ circle: { alignSelf: 'flex-end', alignItems: 'center', justifyContent: 'center' } });
