import { type ReactNode, useState } from 'react';
import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { TouchableOpacity } from '@/components/buttons/presses';
import { IconCollapsed } from '@/components/icons/IconCollapsed';
import { fonts, styles as shapes } from '@/components/panels/CollapsibleSelections';
import {
  commonOptionLabelFulfilled,
  commonOptionSubLabelFulfilled,
  commonOptionSubLabelOptional,
} from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getTextColorOnFill } from '@/core/textColour';

type Props = {
  label?: string;
  subLabel?: string;
  /** Shown before the label. The header is then a single line if there is room. */
  labelPrefix?: ReactNode;
  stepThemeColor: string;
  /** By default, a colour that can be read on `stepThemeColor`. */
  expandedLabelColor?: string;
  containerStyle?: StyleProp<ViewStyle>;
  children?: ReactNode;
};

/** A header that opens and closes its body. */
export const CollapsibleItem = ({ label, subLabel, labelPrefix, stepThemeColor, children, ...look }: Props) => {
  const [isCollapsed, setCollapsed] = useState(true);
  const backgroundColor = isCollapsed ? appColors.inputBackground : stepThemeColor;
  const open = !isCollapsed && { color: look.expandedLabelColor ?? getTextColorOnFill(stepThemeColor) };
  return (
    <View style={[shapes.container, look.containerStyle]}>
      <TouchableOpacity
        accessibilityRole="button"
        aria-expanded={!isCollapsed}
        onPress={() => setCollapsed(!isCollapsed)}
        style={[shapes.optionHeader, { backgroundColor }, !isCollapsed && shapes.openHeader]}
      >
        {labelPrefix ? (
          <View style={[shapes.labels, shapes.secondLine, styles.line]}>
            {labelPrefix}
            {Boolean(label) && <Text style={commonOptionSubLabelOptional}>{label}</Text>}
            {Boolean(subLabel) && <Text style={fonts.timeLabel}>{subLabel}</Text>}
          </View>
        ) : (
          <View style={shapes.labels}>
            <Text numberOfLines={1} style={[commonOptionLabelFulfilled, open]}>
              {label}
            </Text>
            {Boolean(subLabel) && (
              <Text numberOfLines={isCollapsed ? 1 : 2} style={commonOptionSubLabelFulfilled}>
                {subLabel}
              </Text>
            )}
          </View>
        )}
        <View style={shapes.status}>
          <IconCollapsed
            isCollapsed={isCollapsed}
            defaultBackgroundColor={appColors.white}
            defaultColor={appColors.black}
            fulfilledColor={appColors.black}
          />
        </View>
      </TouchableOpacity>
      {!isCollapsed && <View style={[shapes.collapsedContainer, styles.body, { backgroundColor }]}>{children}</View>}
    </View>
  );
};

export const styles = StyleSheet.create({
  line: { flexWrap: 'wrap' },
  body: { paddingHorizontal: moderateScale(10), paddingBottom: moderateScale(10), gap: moderateScale(8) },
});
