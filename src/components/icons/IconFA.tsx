import FontAwesome6 from '@expo/vector-icons/FontAwesome6';
import type { ComponentType } from 'react';
import type { Picture } from '@/assets/picture';
import { moderateScale } from '@/core/sizes';
import { currentName, isProOnly, ProIcon } from './ProIcon';

/** Functions, so that only the sets in use load their tables of names. Imports would load all of them. */
const FONTS = {
  AntDesign: () => require('@expo/vector-icons/AntDesign').default,
  Entypo: () => require('@expo/vector-icons/Entypo').default,
  EvilIcons: () => require('@expo/vector-icons/EvilIcons').default,
  Feather: () => require('@expo/vector-icons/Feather').default,
  FontAwesome5: () => require('@expo/vector-icons/FontAwesome5').default,
  Foundation: () => require('@expo/vector-icons/Foundation').default,
  Ionicons: () => require('@expo/vector-icons/Ionicons').default,
  MaterialCommunityIcons: () => require('@expo/vector-icons/MaterialCommunityIcons').default,
  MaterialIcons: () => require('@expo/vector-icons/MaterialIcons').default,
  Octicons: () => require('@expo/vector-icons/Octicons').default,
  SimpleLineIcons: () => require('@expo/vector-icons/SimpleLineIcons').default,
  Zocial: () => require('@expo/vector-icons/Zocial').default,
};

type FontIcon = ComponentType<{ name: string; color: string; size: number }>;

type Props = {
  /** The icon set; any name that is not one of `FONTS` or "FontAwesome" gives Font Awesome 6. */
  type?: string | null;
  name?: string | Picture | null;
  color?: string | null;
  size?: number | null;
};

export const IconFA = ({ type, name, color, size }: Props) => {
  if (type === 'FontAwesome' || typeof name === 'function')
    return <ProIcon name={name} color={color ?? undefined} size={size ?? undefined} />;

  const text = String(name ?? 'question');
  const Font = FONTS[type as keyof typeof FONTS]?.() as FontIcon | undefined;
  const icon = { color: color ?? 'white', size: size || moderateScale(20), 'aria-hidden': true };
  if (Font) return <Font name={text} {...icon} />;
  if (isProOnly(text)) return <ProIcon name={text} color={icon.color} size={icon.size} />;
  return <FontAwesome6 name={currentName(text)} {...icon} />;
};
