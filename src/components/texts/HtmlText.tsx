import { type MixedStyleDeclaration, RenderHTML } from '@native-html/render';
import { openLink } from '@/core/links';
import { useWindow } from '../hooks/useWindow';

type Props = {
  html: string;
  /** By tag. Give the same record each time: with a new one the text is parsed anew. */
  tagsStyles?: Record<string, object>;
  /** What pictures are fitted to; the window's width where none is given. */
  width?: number;
};

const FONTS = ['Roboto-Regular', 'Roboto-Medium', 'Roboto-Bold'];

/** The library would hand every address to the system. */
const RENDERERS = {
  a: {
    onPress: (_: unknown, href: string) => {
      openLink(href, 'HtmlText');
    },
  },
};

/** HTML from outside, drawn as plain views: its scripts and event handlers never run, in a browser either. */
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
