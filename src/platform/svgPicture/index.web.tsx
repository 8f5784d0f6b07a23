import type { SvgPictureProps } from './types';

/**
 * As an image, a drawing runs no script and loads nothing. Its address is no blob's, which would have the app's origin
 * when it is opened in a tab of its own.
 */
export const SvgPicture = ({ svg, size, label }: SvgPictureProps) => (
  <img
    key={svg}
    src={`data:image/svg+xml;charset=utf-8,${encodeURIComponent(svg)}`}
    alt={label}
    onError={({ currentTarget }) => {
      currentTarget.style.visibility = 'hidden';
    }}
    style={{ width: size, height: size, objectFit: 'contain' }}
  />
);
