import { type Context, type ReactNode, useEffect, useEffectEvent } from 'react';
import { Modal, ScrollView, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { FullWindowOverlay } from 'react-native-screens';
import { appColors } from '@/core/palette';
import { backButton } from '@/platform/backButton';
import { deviceInfo } from '@/platform/deviceInfo';
import { isBrowser } from '@/platform/deviceInfo/isBrowser';
import { Pressable } from '../buttons/presses';

type Props = {
  /** Name of the layer for screen readers. */
  label?: string;
  /** Covers the component that draws it instead of the whole app. */
  inPlace?: boolean;
  /** Called for a tap beside the content. Content that fills the layer must set `pointerEvents: 'box-none'`. */
  onPressOutside?: () => void;
  /** Called for the back button, which never reaches the screen below. */
  onBack?: () => void;
  /** The style of the layer, to position the content in it. */
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
};

/** A layer above every screen. It stays until its owner stops rendering it. */
export const Overlay = ({ label, inPlace, onPressOutside, onBack, style, children }: Props) => {
  const takeBack = useEffectEvent(() => {
    onBack?.();
    return true;
  });
  useEffect(() => backButton.watch(takeBack), []);

  const layer = (
    <View style={[styles.layer, style]} accessibilityViewIsModal accessibilityLabel={label}>
      {onPressOutside && (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="Close"
          onPress={onPressOutside}
          style={StyleSheet.absoluteFill}
        />
      )}
      {children}
    </View>
  );
  if (inPlace) return layer;
  // iOS never shows a modal that is opened while another one is open or closing, as when one question follows another.
  if (deviceInfo.os === 'ios' && !isBrowser) {
    // Without this, a list in the layer would count as nested in the scroll view around its owner.
    const Scrolling = (ScrollView as unknown as { Context: Context<null> }).Context;
    return (
      <FullWindowOverlay>
        <Scrolling value={null}>{layer}</Scrolling>
      </FullWindowOverlay>
    );
  }
  return (
    <Modal
      transparent
      statusBarTranslucent
      navigationBarTranslucent
      // On Android only the modal is told of the back button. In a browser `backButton` has reported the key already.
      onRequestClose={() => !isBrowser && onBack?.()}
      accessibilityLabel={label}
    >
      <GestureHandlerRootView style={styles.window}>{layer}</GestureHandlerRootView>
    </Modal>
  );
};

const styles = StyleSheet.create({
  window: { flex: 1 },
  layer: { ...StyleSheet.absoluteFill, zIndex: 10, backgroundColor: appColors.transparentBlack },
});
