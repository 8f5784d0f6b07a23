import type { ReactNode } from 'react';
import {
  ActivityIndicator,
  type StyleProp,
  StyleSheet,
  Text,
  type TextStyle,
  View,
  type ViewStyle,
} from 'react-native';
import { DISABLED_OPACITY } from '@/core/constants/layout';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { IconFA } from '../icons/IconFA';
import {
  commonFonts,
  commonOptionLabel,
  commonOptionLabelFulfilled,
  commonOptionSubLabelFulfilled,
  commonOptionSubLabelOptional,
} from '../styles/fonts';
import { getItemSelectedColor } from '../styles/getItemSelectedColor';
import { BaseTextTicker } from '../texts/BaseTextTicker';
import { TouchableOpacity } from './presses';

type RowProps = {
  name?: string;
  subtitle?: string;
  completed?: boolean;
  onPress?: () => void;
  onLongPress?: () => void;
  /** The colour of the icon's circle. */
  backgroundColor?: string;
  disabled?: boolean;
  /** Looks the same while disabled. */
  fullOpacity?: boolean;
  isLoading?: boolean;
  initialIcon?: string;
  fulfilledIcon?: string;
  initialIconColor?: string;
  isOptional?: boolean;
  /** Shows a file as the icon, for a row that opens something to read. */
  viewingMode?: boolean;
  /** Icon set of `IconFA`. */
  type?: string;
  iconSize?: number;
  style?: StyleProp<ViewStyle>;
  fontStyle?: StyleProp<TextStyle>;
};

const Row = ({
  completed,
  backgroundColor,
  disabled,
  isLoading,
  initialIcon = 'check',
  fulfilledIcon = 'check',
  isOptional,
  type = 'FontAwesome',
  iconSize = moderateScale(20),
  children,
  ...props
}: RowProps & { children: ReactNode }) => {
  const contrast = getItemSelectedColor(backgroundColor);
  const iconColor = completed ? contrast : props.initialIconColor || contrast;
  const icon = completed ? fulfilledIcon : initialIcon;
  return (
    <TouchableOpacity
      accessibilityRole="button"
      aria-busy={isLoading}
      aria-selected={completed}
      disabled={disabled}
      onPress={props.onPress}
      onLongPress={props.onLongPress}
      style={[
        styles.documentItem,
        isOptional && styles.optionalItem,
        disabled && !props.fullOpacity && styles.disabled,
        props.style,
      ]}
    >
      <View style={styles.itemContainer}>
        <View style={styles.itemDesc}>{children}</View>
        <View style={styles.itemBtn}>
          <View style={[styles.icon, { backgroundColor }]}>
            {isLoading ? (
              <ActivityIndicator size={20} color={iconColor} accessibilityLabel="Loading" />
            ) : (
              <IconFA name={props.viewingMode ? 'file' : icon} type={type} size={iconSize} color={iconColor} />
            )}
          </View>
        </View>
      </View>
      {isOptional && (
        <View style={styles.itemOptional}>
          <Text style={fonts.itemOptional}>OPTIONAL</Text>
        </View>
      )}
    </TouchableOpacity>
  );
};

const labelStyle = ({ completed, fontStyle }: RowProps): TextStyle =>
  StyleSheet.flatten([completed ? commonOptionLabelFulfilled : commonOptionLabel, fonts.itemText, fontStyle]);

const subLabelStyle = ({ completed }: RowProps): TextStyle =>
  completed ? commonOptionSubLabelFulfilled : commonOptionSubLabelOptional;

/** A row of a list with a status icon at its end. */
export const ItemButton = ({ disableScrollingLabel, ...props }: RowProps & { disableScrollingLabel?: boolean }) => (
  <Row {...props}>
    <BaseTextTicker text={props.name} fontStyle={labelStyle(props)} disabled={disableScrollingLabel} />
    {Boolean(props.subtitle) && (
      <BaseTextTicker text={props.subtitle} fontStyle={subLabelStyle(props)} disabled={disableScrollingLabel} />
    )}
  </Row>
);

/** The same row with an element of the caller's choice above its title. */
export const ItemButtonWithIcon = ({ labelComponent, ...props }: RowProps & { labelComponent?: ReactNode }) => (
  <Row {...props}>
    {labelComponent}
    {Boolean(props.name) && <BaseTextTicker text={props.name} fontStyle={labelStyle(props)} />}
    {Boolean(props.subtitle) && <BaseTextTicker text={props.subtitle} fontStyle={subLabelStyle(props)} />}
  </Row>
);

export const styles = StyleSheet.create({
  documentItem: {
    width: '100%',
    minHeight: moderateScale(60),
    justifyContent: 'center',
    borderRadius: moderateScale(10),
    borderWidth: 2,
    borderColor: appColors.defaultSelectorBackgroundColor,
    backgroundColor: appColors.defaultSelectorBackgroundColor,
  },
  optionalItem: { backgroundColor: appColors.white },
  disabled: { opacity: DISABLED_OPACITY },
  itemContainer: { flexDirection: 'row', alignItems: 'center', paddingHorizontal: moderateScale(10) },
  itemDesc: { width: '80%' },
  itemBtn: { width: '20%', alignItems: 'flex-end' },
  icon: {
    width: moderateScale(40),
    height: moderateScale(40),
    borderRadius: moderateScale(20),
    alignItems: 'center',
    justifyContent: 'center',
  },
  itemOptional: {
    position: 'absolute',
    bottom: -moderateScale(8),
    left: moderateScale(5),
    paddingHorizontal: moderateScale(4),
    backgroundColor: appColors.white,
  },
});

export const fonts = StyleSheet.create({
  itemText: { width: '100%' },
  itemOptional: { ...commonFonts.textRegularDp12Default, color: '#808080' },
});
