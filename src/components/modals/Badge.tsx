import type { ReactNode } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { Foreground } from '@/assets/imgs/Logo';
import type { Picture } from '@/assets/picture';
import { getTextColorOnFill } from '@/core/textColour';
import { styles } from './styles';

type Props = {
  themeColor?: string;
  customerIcon?: ReactNode;
  customIcon?: Picture | null;
  style?: StyleProp<ViewStyle>;
};

export const Badge = ({ customerIcon, customIcon: Icon = Foreground, themeColor, style }: Props) => (
  <View style={[styles.badge, { backgroundColor: themeColor }, style]}>
    {customerIcon ? (
      <View style={styles.customerIcon}>{customerIcon}</View>
    ) : (
      Icon && <Icon color={getTextColorOnFill(themeColor)} style={styles.defaultLogoImage} />
    )}
  </View>
);
