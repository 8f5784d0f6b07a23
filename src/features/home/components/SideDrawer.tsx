import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated from 'react-native-reanimated';
import { Pressable } from '@/components/buttons/presses';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';

type Props = {
  side: 'left' | 'right';
  isOpen: boolean;
  /** Called when the user taps outside the panel. */
  onClose: () => void;
  children: ReactNode;
};

const slideIn = (side: Props['side']) =>
  ({
    animationName: { from: { transform: [{ translateX: side === 'left' ? '-100%' : '100%' }] } },
    animationDuration: 200,
    animationTimingFunction: 'ease-out',
  }) as const;

/** A panel that slides in from the edge of the screen. While closed, it is hidden but keeps its state. */
export const SideDrawer = ({ side, isOpen, onClose, children }: Props) => (
  <View style={[styles.layer, side === 'right' && styles.right, !isOpen && styles.closed]}>
    <Animated.View accessibilityViewIsModal style={[styles.panel, isOpen && slideIn(side)]}>
      {children}
    </Animated.View>
    <Pressable accessibilityRole="button" accessibilityLabel="Close menu" onPress={onClose} style={styles.beside} />
  </View>
);

const styles = StyleSheet.create({
  layer: {
    ...StyleSheet.absoluteFill,
    zIndex: 20,
    flexDirection: 'row',
    backgroundColor: appColors.transparentBlack,
    overflow: 'hidden',
  },
  right: { flexDirection: 'row-reverse' },
  closed: { display: 'none' },
  panel: { width: '85%', maxWidth: moderateScale(340), height: '100%' },
  beside: { flex: 1 },
});
