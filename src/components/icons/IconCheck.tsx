import { StyleSheet, View } from 'react-native';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { IconFA } from './IconFA';

type Props = {
  isFulfilled?: boolean;
  /** Names of icons of the set `iconLibrary`. */
  type?: string;
  fulfilledType?: string;
  iconLibrary?: string;
  defaultBackgroundColor?: string;
  fulfilledBackgroundColor?: string;
  defaultColor?: string;
  fulfilledColor?: string;
  size?: number;
  containerWidth?: number;
  containerHeight?: number;
  containerRadius?: number;
};

/** The status at the end of an option row. */
export const IconCheck = ({ isFulfilled, type, fulfilledType, iconLibrary = 'FontAwesome', ...look }: Props) => {
  const backgroundColor = isFulfilled
    ? look.fulfilledBackgroundColor || appColors.rtfColor
    : look.defaultBackgroundColor || appColors.documentation.defaultControlIconBGColor;
  const color = isFulfilled
    ? look.fulfilledColor || 'white'
    : look.defaultColor || appColors.documentation.defaultControlIconColor;
  const name = (isFulfilled ? fulfilledType : type) || 'check';
  const box = {
    width: look.containerWidth || moderateScale(40),
    height: look.containerHeight || moderateScale(40),
    borderRadius: look.containerRadius || moderateScale(20),
    backgroundColor,
  };
  return (
    <View style={[styles.box, box]}>
      <IconFA
        type={iconLibrary}
        name={iconLibrary === 'Entypo' ? type || 'attachment' : name}
        color={color}
        size={look.size || moderateScale(20)}
      />
    </View>
  );
};

const styles = StyleSheet.create({ box: { alignSelf: 'flex-end', alignItems: 'center', justifyContent: 'center' } });
