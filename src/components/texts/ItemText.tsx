import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { commonOptionLabelFulfilled, commonOptionSubLabelOptional } from '../styles/fonts';

export const ItemText = ({
  label,
  content,
  style,
}: {
  label?: string;
  content: string;
  style?: StyleProp<ViewStyle>;
}) => (
  <View style={[styles.box, style]}>
    {label && (
      <Text numberOfLines={1} style={commonOptionLabelFulfilled}>
        {label}
      </Text>
    )}
    <Text style={commonOptionSubLabelOptional}>{content}</Text>
  </View>
);

const styles = StyleSheet.create({
  box: {
    width: '100%',
    minHeight: moderateScale(60),
    alignItems: 'flex-start',
    justifyContent: 'center',
    paddingHorizontal: moderateScale(15),
    paddingVertical: moderateScale(10),
    borderRadius: moderateScale(10),
    backgroundColor: appColors.documentation.controlBackgroundColor,
  },
});
