import type { Ref } from 'react';
import { type StyleProp, StyleSheet, TextInput, type TextInputProps, View, type ViewStyle } from 'react-native';
import { Pressable } from '@/components/buttons/presses';
import { IconBase } from '@/components/icons/IconBase';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { SPACE } from '../styles';

type Props = Pick<
  TextInputProps,
  'value' | 'onChangeText' | 'secureTextEntry' | 'returnKeyType' | 'onSubmitEditing' | 'keyboardType'
> & {
  ref?: Ref<TextInput>;
  placeholder: string;
  /** With it, a button shows and hides the text. */
  onToggle?: (placeholder: string) => void;
  containerStyle?: StyleProp<ViewStyle>;
};

export const InputItem = ({ onToggle, containerStyle, ...input }: Props) => (
  <View style={[styles.row, containerStyle]}>
    <TextInput
      accessibilityLabel={input.placeholder}
      autoCorrect={false}
      autoCapitalize="none"
      disableFullscreenUI
      placeholderTextColor={appColors.gray2Half}
      style={styles.input}
      {...input}
    />
    {onToggle && (
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={`${input.secureTextEntry ? 'Show' : 'Hide'} ${input.placeholder.toLowerCase()}`}
        hitSlop={SPACE}
        onPress={() => onToggle(input.placeholder)}
        style={styles.toggle}
      >
        <IconBase type={input.secureTextEntry ? 'eye' : 'eye-off'} color={appColors.gray2} />
      </Pressable>
    )}
  </View>
);

const styles = StyleSheet.create({
  row: {
    width: '90%',
    minHeight: moderateScale(60),
    maxHeight: moderateScale(75),
    flexDirection: 'row',
    borderRadius: SPACE,
    backgroundColor: appColors.inputBackground,
  },
  input: { ...commonFonts.textRegularDp16Black, flex: 1, minWidth: 0, paddingHorizontal: SPACE * 1.5 },
  toggle: { width: 40, marginRight: SPACE / 2, alignItems: 'center', justifyContent: 'center' },
});
