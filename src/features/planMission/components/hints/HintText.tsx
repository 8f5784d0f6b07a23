import { View } from 'react-native';
import { HtmlText } from '@/components/texts/HtmlText';
import { hint } from './styles';

const TAGS = { body: hint.text, p: { marginVertical: 4 } };

/** The help text of one field. */
export const HintText = ({ content }: { content?: string | null }) => {
  const html = content?.replace(/\s+/g, ' ').trim();
  if (!html) return null;
  return (
    <View style={hint.box}>
      <HtmlText html={html} tagsStyles={TAGS} />
    </View>
  );
};
