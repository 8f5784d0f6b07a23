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
  /** A tap beside the content. Content that fills the layer lets it through with `pointerEvents: 'box-none'`. */
  onPressOutside?: () => void;
  /** The back button, which never reaches the screen beneath. */
  onBack?: () => void;
  /** Of the layer, to place the content in it. */
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
};

/** A layer above every screen. Only its owner takes it away. */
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
    // As in a modal, a list in the layer is not nested in the scroll view of its owner.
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
      // On Android a modal alone hears the back button; a browser would tell of the same key twice.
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
