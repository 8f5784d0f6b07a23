import { type MixedStyleDeclaration, RenderHTML } from '@native-html/render';
import { openLink } from '@/core/links';
import { useWindow } from '../hooks/useWindow';

type Props = {
  html: string;
  /** The styles by tag. Pass the same object each time: for a new one the text is parsed again. */
  tagsStyles?: Record<string, object>;
  /** The width that pictures are fitted to; by default the window's. */
  width?: number;
};

const FONTS = ['Roboto-Regular', 'Roboto-Medium', 'Roboto-Bold'];

/** Opens links through `openLink`. The library itself would hand any address to the system. */
const RENDERERS = {
  a: {
    onPress: (_: unknown, href: string) => {
      openLink(href, 'HtmlText');
    },
  },
};

/** Draws HTML from outside as plain views. Its scripts and event handlers never run, not even in a browser. */
export const HtmlText = ({ html, tagsStyles, width }: Props) => {
  const window = useWindow();
  return (
    <RenderHTML
      source={{ html }}
      contentWidth={width ?? window.width}
      tagsStyles={tagsStyles as Record<string, MixedStyleDeclaration>}
      systemFonts={FONTS}
      renderersProps={RENDERERS}
    />
  );
};
