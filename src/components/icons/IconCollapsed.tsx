import { StyleSheet, View } from 'react-native';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { IconBase } from './IconBase';

type Props = {
  isCollapsed?: boolean;
  isFulfilled?: boolean;
  defaultBackgroundColor?: string;
  fulfilledBackgroundColor?: string;
  defaultColor?: string;
  fulfilledColor?: string;
  size?: number;
};

/** Marks a row that opens and closes. */
export const IconCollapsed = ({ isCollapsed, isFulfilled, size, ...colours }: Props) => {
  const backgroundColor = isFulfilled
    ? colours.fulfilledBackgroundColor || appColors.rtfColor
    : colours.defaultBackgroundColor || appColors.documentation.defaultControlIconBGColor;
  const color = (isCollapsed ? colours.defaultColor : colours.fulfilledColor) || 'white';
  return (
    <View style={[styles.badge, { backgroundColor }]}>
      <IconBase type={isCollapsed ? 'chevron-down' : 'chevron-up'} color={color} size={size || 20} />
    </View>
  );
};

const styles = StyleSheet.create({
  badge: {
    width: moderateScale(30),
    height: moderateScale(30),
    borderRadius: moderateScale(20),
    alignSelf: 'flex-end',
    alignItems: 'center',
    justifyContent: 'center',
  },
});
