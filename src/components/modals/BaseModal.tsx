import type { ReactNode } from 'react';
import { type StyleProp, Text, View, type ViewStyle } from 'react-native';
import type { Picture } from '@/assets/picture';
import { moderateScale } from '@/core/sizes';
import { getTextColorOnFill } from '@/core/textColour';
import { ProIcon } from '../icons/ProIcon';
import { Badge } from './Badge';
import { Overlay } from './Overlay';
import { fonts, styles } from './styles';
import { useSystemBars } from './useSystemBars';

type Props = {
  isVisible?: boolean;
  /** An icon of the pro set. */
  customIcon?: string | Picture;
  header?: string;
  children?: ReactNode;
  themeColor?: string;
  style?: StyleProp<ViewStyle>;
};

/** A dialog without buttons of its own. */
export const BaseModal = ({ isVisible, customIcon, header, children, themeColor, style }: Props) => {
  const { belowBars } = useSystemBars();
  if (!isVisible) return null;
  const color = getTextColorOnFill(themeColor);
  return (
    <Overlay label={header}>
      <View style={[styles.containerNoFlex, belowBars]}>
        <View style={[styles.content, style]}>
          <Badge
            themeColor={themeColor}
            customerIcon={customIcon && <ProIcon name={customIcon} size={moderateScale(30)} color={color} />}
            style={styles.imageContainer}
          />
          {header ? (
            <View style={styles.header}>
              <Text accessibilityRole="header" style={fonts.header}>
                {header}
              </Text>
            </View>
          ) : null}
          {children ? <View style={styles.childrenContainer}>{children}</View> : null}
        </View>
      </View>
    </Overlay>
  );
};
