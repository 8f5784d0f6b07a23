import { StyleSheet, Text } from 'react-native';
import { Pressable } from '@/components/buttons/presses';
import { BufferedTextInput } from '@/components/inputs/BufferedTextInput';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { keyboard } from '@/platform/keyboard';

export const MORE_INFORMATION = 'Add More Information';

export const Question = ({ text }: { text: string }) => <Text style={styles.question}>{text}</Text>;

type Props = { question: string; text?: string; onChangeText: (text: string) => void };

/** A free text under its question. */
export const InputText = ({ question, text, onChangeText }: Props) => (
  <Pressable accessible={false} focusable={false} onPress={keyboard.dismiss} style={styles.editor}>
    <Question text={question} />
    <BufferedTextInput
      accessibilityLabel={MORE_INFORMATION}
      placeholder={MORE_INFORMATION}
      placeholderTextColor={appColors.gray3}
      multiline
      autoFocus
      value={text}
      onChangeText={onChangeText}
      onBlur={keyboard.dismiss}
      style={styles.input}
    />
  </Pressable>
);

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
