import { Pressable, StyleSheet, Text } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { BufferedTextInput } from '@/components/inputs/BufferedTextInput';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { updateServiceabilityInputText } from '@/features/missionDetails/actions/screen';
import { getMissionDetailsServiceabilityInputText } from '@/features/missionDetails/selectors';
import { keyboard } from '@/platform/keyboard';

export const MORE_INFORMATION = 'Add More Information';

export const Question = () => <Text style={styles.question}>Please explain why the RPA needs examination</Text>;

/** Edits the free text of an unserviceable declaration. */
export const InputText = () => {
  const dispatch = useDispatch();
  const text = useSelector(getMissionDetailsServiceabilityInputText);
  return (
    <Pressable accessible={false} focusable={false} onPress={keyboard.dismiss} style={styles.editor}>
      <Question />
      <BufferedTextInput
        accessibilityLabel={MORE_INFORMATION}
        placeholder={MORE_INFORMATION}
        placeholderTextColor={appColors.gray3}
        multiline
        autoFocus
        value={text}
        onChangeText={(typed) => dispatch(updateServiceabilityInputText(typed))}
        onBlur={keyboard.dismiss}
        style={styles.input}
      />
    </Pressable>
  );
};

const styles = StyleSheet.create({
  editor: { flex: 1, width: '100%', padding: moderateScale(12), gap: moderateScale(10) },
  question: { ...commonFonts.textRegularDp16Black, textAlign: 'center' },
  input: {
    ...commonFonts.textRegularDp16Black,
    flex: 1,
    minHeight: moderateScale(80),
    padding: moderateScale(10),
    borderRadius: moderateScale(10),
    backgroundColor: appColors.inputBackground,
    textAlignVertical: 'top',
  },
});
