import FontAwesome6 from '@expo/vector-icons/FontAwesome6';
import type MaterialCommunityIcons from '@expo/vector-icons/MaterialCommunityIcons';
import { Drone } from '@/assets/imgs/icons/Drone';
import { DroneFront } from '@/assets/imgs/icons/DroneFront';
import { HousePersonLeave } from '@/assets/imgs/icons/HousePersonLeave';
import { Radar } from '@/assets/imgs/icons/Radar';
import type { Picture } from '@/assets/picture';

/** The app's own drawings of icons that the free fonts lack. */
const DRAWN: { [name: string]: Picture } = {
  drone: Drone,
  'drone-front': DroneFront,
  'house-person-leave': HousePersonLeave,
  radar: Radar,
};
const NEAREST: { [name: string]: keyof typeof MaterialCommunityIcons.glyphMap } = {
  'camera-cctv': 'cctv',
  'signal-stream': 'access-point',
};

/** Names from the oldest icon sets, which the font no longer knows. */
const RENAMED: { [name: string]: string } = { photo: 'image' };

export const isProOnly = (name: string) => name in DRAWN || name in NEAREST;

type Look = 'brand' | 'light' | 'regular' | 'solid';

const codes: { [name: string]: number } = FontAwesome6.getRawGlyphMap('solid');
const has = (name: string, look: Look): boolean => FontAwesome6.hasIcon(name, look);
const isDrawn = (name: string) => has(name, 'solid') || has(name, 'regular') || has(name, 'brand');
const known = new Map<string, string>();

/** The newest name of an icon: for an older one, such as "times" or "search", the font would draw nothing. */
export const currentName = (name: string): string => {
  if (isDrawn(name)) return name;
  const found =
    RENAMED[name] ??
    known.get(name) ??
    Object.keys(codes).find((other) => codes[other] === codes[name] && isDrawn(other)) ??
    'question';
  known.set(name, found);
  return found;
};

type Props = {
  /** The name of an icon of the pro set, or a picture to draw instead. */
  name?: string | Picture | null;
  look?: Look;
  color?: string;
  size?: number;
};

/**
 * An icon of the pro set. It comes from the free font where that has it, else it is our own drawing or the most
 * similar icon.
 */
export const ProIcon = ({ name, look = 'solid', color = 'black', size = 16 }: Props) => {
  if (!name) return null;
  const Drawn = typeof name === 'string' ? DRAWN[name] : name;
  if (Drawn) return <Drawn width={size} height={size} color={color} />;

  const text = String(name);
  const icon = { size, color, 'aria-hidden': true };
  const nearest = NEAREST[text];
  if (nearest) {
    const Font: typeof MaterialCommunityIcons = require('@expo/vector-icons/MaterialCommunityIcons').default;
    return <Font name={nearest} {...icon} />;
  }
  const current = currentName(text);
  const wanted = look === 'light' ? 'regular' : look;
  const drawn = has(current, wanted) ? wanted : 'solid';
  return <FontAwesome6 name={current} {...{ [drawn]: true }} {...icon} />;
};
