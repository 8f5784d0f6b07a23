import { type ReactNode, useState } from 'react';
import { type ImageStyle, StyleSheet, Text, type TextStyle, View } from 'react-native';
import { Renderer, useMarkdown } from 'react-native-marked';
import { openLink } from '@/core/links';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { Pressable } from '../buttons/presses';
import { commonFonts } from '../styles/fonts';
import { MarkdownPicture } from './MarkdownPicture';

const opening = (url: string) => () => openLink(url, 'MarkdownText');

/**
 * Replaces the library's methods for links and pictures. They would hand any address to the system, load a picture
 * again after each render, and draw an SVG with native code, where a faulty path crashes the app.
 */
class CarefulRenderer extends Renderer {
  override link(children: ReactNode, href: string, style?: TextStyle) {
    return (
      <Text key={this.getKey()} accessibilityRole="link" onPress={opening(href)} style={style}>
        {children}
      </Text>
    );
  }

  override linkImage(href: string, uri: string, alt?: string, style?: ImageStyle, title?: string) {
    return (
      <Pressable key={this.getKey()} accessibilityRole="link" onPress={opening(href)}>
        {this.image(uri, alt, style, title)}
      </Pressable>
    );
  }

  override image(uri: string, alt?: string, _style?: ImageStyle, title?: string) {
    if (!/^(https?:|data:image\/)/i.test(uri)) return this.text(alt ?? '', styles.text);
    return <MarkdownPicture key={this.getKey()} uri={uri} description={alt || title} />;
  }
}

/** A Markdown text at its full height. The parent has to let it scroll. */
export const MarkdownText = ({ text, color }: { text: string; color?: string }) => {
  const [renderer] = useState(() => new CarefulRenderer({ selectable: false }));
  const coloured = color ? { ...styles, text: { ...plain, color } } : styles;
  const elements = useMarkdown(text, { colorScheme: 'light', renderer, styles: coloured });
  return <View>{elements}</View>;
};

const sized = (font: TextStyle, size: number, lineHeight: number) => ({
  ...font,
  fontSize: moderateScale(size),
  lineHeight: moderateScale(lineHeight),
});
const plain = sized(commonFonts.textRegularDp16Black, 16, 23);
const bold = sized(commonFonts.textBoldDp16Black, 16, 23);

const styles = StyleSheet.create({
  text: plain,
  li: plain,
  em: sized({ color: appColors.black }, 16, 23), // in the system's font: ours has no italics
  strikethrough: plain,
  codespan: plain,
  codeText: plain,
  strong: bold,
  link: { ...plain, color: appColors.continueBlue, textDecorationLine: 'underline' },
  h1: sized(bold, 26, 33),
  h2: sized(bold, 22, 29),
  h3: sized(bold, 20, 27),
  h4: sized(bold, 18, 25),
  h5: bold,
  h6: bold,
});
