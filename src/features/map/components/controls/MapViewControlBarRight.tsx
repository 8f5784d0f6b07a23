import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useWindow } from '@/components/hooks/useWindow';
import { moderateScale } from '@/core/sizes';
import { MAP_BUTTON_SIZE } from './MapButton';

type Props = { customStyle?: StyleProp<ViewStyle>; children: ReactNode };

const PADDING = moderateScale(12);
export const CONTROL_BAR_WIDTH = MAP_BUTTON_SIZE + 2 * PADDING;

/**
 * A column of buttons at the right of a map. `collapsable={false}` keeps a tap beside a button from reaching the map.
 */
export const MapViewControlBarRight = ({ customStyle, children }: Props) => {
  const { height } = useWindow();
  return (
    <View collapsable={false} style={[styles.bar, { top: height * 0.1 }, customStyle]}>
      {children}
    </View>
  );
};

const styles = StyleSheet.create({
  bar: { position: 'absolute', right: 0, alignItems: 'flex-end', paddingHorizontal: PADDING },
});
