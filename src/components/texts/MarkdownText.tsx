import { StyleSheet, View } from 'react-native';
import { useMarkdown } from 'react-native-marked';
import { appColors } from '@/core/palette';
import { commonFonts } from '../styles/fonts';

/** Takes the height of its text; the owner lets it scroll. */
export const MarkdownText = ({ text }: { text: string }) => {
  const elements = useMarkdown(text, { colorScheme: 'light', selectable: false, styles });
  return <View>{elements}</View>;
};

const styles = StyleSheet.create({
  text: commonFonts.textRegularDp16Black,
  li: commonFonts.textRegularDp16Black,
  strong: commonFonts.textBoldDp16Black,
  link: { ...commonFonts.textRegularDp16Black, color: appColors.continueBlue, textDecorationLine: 'underline' },
});
