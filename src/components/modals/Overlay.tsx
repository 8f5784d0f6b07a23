import { type ReactNode, useEffect } from 'react';
import { Modal, StyleSheet, View } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { FullWindowOverlay } from 'react-native-screens';
import { appColors } from '@/core/palette';
import { backButton } from '@/platform/backButton';
import { deviceInfo } from '@/platform/deviceInfo';

type Props = {
  /** Name of the layer for screen readers. */
  label?: string;
  /** Covers the component that draws it instead of the whole app. */
  inPlace?: boolean;
  children: ReactNode;
};

const stayOpen = () => true;

/** A layer above every screen. Only its owner takes it away: the back button and a tap beside its content do nothing. */
export const Overlay = ({ label, inPlace, children }: Props) => {
  useEffect(() => backButton.watch(stayOpen), []);

  const layer = (
    <View style={styles.layer} accessibilityViewIsModal accessibilityLabel={label}>
      {children}
    </View>
  );
  if (inPlace) return layer;
  // iOS never shows a modal that is opened while another one is open or closing, as when one question follows another.
  if (deviceInfo.os === 'ios') return <FullWindowOverlay>{layer}</FullWindowOverlay>;
  return (
    <Modal
      transparent
      statusBarTranslucent
      navigationBarTranslucent
      onRequestClose={stayOpen}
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
