import { toImageAddress } from './address';
import type { SvgPictureProps } from './types';

export const SvgPicture = ({ svg, size, label }: SvgPictureProps) => (
  <img
    key={svg}
    src={toImageAddress(svg)}
    alt={label}
    onError={({ currentTarget }) => {
      currentTarget.style.visibility = 'hidden';
    }}
    style={{ width: size, height: size, objectFit: 'contain' }}
  />
);
