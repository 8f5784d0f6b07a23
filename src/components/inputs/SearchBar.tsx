import type { Ref } from 'react';
import {
  type StyleProp,
  StyleSheet,
  TextInput,
  type TextInputProps,
  type TextStyle,
  View,
  type ViewStyle,
} from 'react-native';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { BackButton } from '../buttons/BackButton';
import { Pressable } from '../buttons/presses';
import { IconFA } from '../icons/IconFA';
import { commonFonts } from '../styles/fonts';

type Props = Pick<
  TextInputProps,
  | 'placeholder'
  | 'editable'
  | 'maxLength'
  | 'autoCapitalize'
  | 'autoFocus'
  | 'returnKeyType'
  | 'onSubmitEditing'
  | 'onFocus'
> & {
  ref?: Ref<TextInput>;
  value: string;
  onChangeText: (text: string) => void;
  /** Without it there is no back button. */
  onBack?: () => void;
  /** Without it the clear button changes the text to an empty one. */
  onClear?: () => void;
  style?: StyleProp<ViewStyle>;
  inputStyle?: StyleProp<TextStyle>;
};

const TOUCH_MARGIN = moderateScale(10);

export const SearchBar = ({
  onBack,
  onClear,
  editable = true,
  maxLength = 40,
  returnKeyType = 'done',
  style,
  inputStyle,
  ...input
}: Props) => (
  <View style={[styles.bar, style]}>
    {onBack && (
      <BackButton
        color={appColors.black}
        testID="search-bar-back"
        hitSlop={TOUCH_MARGIN}
        onPress={onBack}
        style={styles.button}
      />
    )}
    <View style={[styles.box, !editable && styles.locked]}>
      <IconFA type="Feather" name="search" color={appColors.gray2} />
      <TextInput
        accessibilityLabel={input.placeholder ?? 'Search'}
        testID="search-bar-input"
        autoCorrect={false}
        disableFullscreenUI
        placeholderTextColor={appColors.gray2Half}
        editable={editable}
        maxLength={maxLength}
        returnKeyType={returnKeyType}
        style={[styles.input, inputStyle]}
        {...input}
      />
      {editable && input.value !== '' && (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="Clear search"
          testID="search-bar-clear"
          hitSlop={TOUCH_MARGIN}
          onPress={() => (onClear ? onClear() : input.onChangeText(''))}
          style={styles.button}
        >
          <IconFA type="Feather" name="x" color={appColors.gray2} />
        </Pressable>
      )}
    </View>
  </View>
);

const HEIGHT = moderateScale(44);

const styles = StyleSheet.create({
  bar: { flexDirection: 'row', alignItems: 'center', gap: moderateScale(8) },
  button: { width: moderateScale(36), height: HEIGHT, alignItems: 'center', justifyContent: 'center' },
  box: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    paddingLeft: moderateScale(12),
    borderRadius: moderateScale(10),
    backgroundColor: appColors.inputBackground,
  },
  locked: { opacity: 0.5 },
  input: {
    ...commonFonts.textRegularDp16Black,
    flex: 1,
    minWidth: 0,
    height: HEIGHT,
    paddingVertical: 0,
    paddingHorizontal: moderateScale(8),
  },
});
