import AntDesign from '@expo/vector-icons/AntDesign';
import Entypo from '@expo/vector-icons/Entypo';
import EvilIcons from '@expo/vector-icons/EvilIcons';
import Feather from '@expo/vector-icons/Feather';
import FontAwesome5 from '@expo/vector-icons/FontAwesome5';
import FontAwesome6 from '@expo/vector-icons/FontAwesome6';
import Foundation from '@expo/vector-icons/Foundation';
import Ionicons from '@expo/vector-icons/Ionicons';
import MaterialCommunityIcons from '@expo/vector-icons/MaterialCommunityIcons';
import MaterialIcons from '@expo/vector-icons/MaterialIcons';
import Octicons from '@expo/vector-icons/Octicons';
import SimpleLineIcons from '@expo/vector-icons/SimpleLineIcons';
import Zocial from '@expo/vector-icons/Zocial';
import type { ComponentType } from 'react';
import type { Picture } from '../assets/picture';
import { moderateScale } from '../core/sizes';
import { currentName, ProIcon } from './ProIcon';

const FONTS = {
  AntDesign,
  Entypo,
  EvilIcons,
  Feather,
  FontAwesome5,
  Foundation,
  Ionicons,
  MaterialCommunityIcons,
  MaterialIcons,
  Octicons,
  SimpleLineIcons,
  Zocial,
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
  const Font = FONTS[type as keyof typeof FONTS] as FontIcon | undefined;
  const icon = { color: color ?? 'white', size: size || moderateScale(20), 'aria-hidden': true };
  return Font ? <Font name={text} {...icon} /> : <FontAwesome6 name={currentName(text)} {...icon} />;
};
