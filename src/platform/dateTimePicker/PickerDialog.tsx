import type { ReactNode } from 'react';
import { Modal, Platform, Pressable, StyleSheet, Text, View } from 'react-native';
import { FullWindowOverlay } from 'react-native-screens';

type LayerProps = { title: string; children: ReactNode; onCancel: () => void };

/**
 * On iOS the layer is of the same kind as the app's dialogs. A modal would never show above or right after one of
 * these.
 */
const Layer = ({ title, children, onCancel }: LayerProps) =>
  Platform.OS === 'ios' ? (
    <FullWindowOverlay>{children}</FullWindowOverlay>
  ) : (
    <Modal transparent animationType="fade" onRequestClose={onCancel} accessibilityLabel={title}>
      {children}
    </Modal>
  );

export const PickerDialog = ({ title, children, onConfirm, onCancel }: LayerProps & { onConfirm: () => void }) => (
  <Layer title={title} onCancel={onCancel}>
    <View style={styles.backdrop} accessibilityViewIsModal onAccessibilityEscape={onCancel}>
      <View style={styles.box}>
        <Text accessibilityRole="header" style={styles.title}>
          {title}
        </Text>
        {children}
        <View style={styles.buttons}>
          <Pressable accessibilityRole="button" onPress={onCancel} style={styles.button}>
            <Text style={styles.label}>Cancel</Text>
          </Pressable>
          <Pressable accessibilityRole="button" onPress={onConfirm} style={styles.button}>
            <Text style={styles.label}>OK</Text>
          </Pressable>
        </View>
      </View>
    </View>
  </Layer>
);

const styles = StyleSheet.create({
  backdrop: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    padding: 16,
    backgroundColor: '#0000008C',
  },
  box: { width: '100%', maxWidth: 380, padding: 20, paddingBottom: 8, borderRadius: 12, backgroundColor: '#FFF' },
  title: { marginBottom: 12, fontFamily: 'Roboto-Bold', fontSize: 20, fontWeight: '700', color: '#000' },
  buttons: { flexDirection: 'row', justifyContent: 'flex-end', marginTop: 12 },
  button: { minWidth: 72, minHeight: 48, alignItems: 'center', justifyContent: 'center' },
  label: { fontFamily: 'Roboto-Bold', fontSize: 17, fontWeight: '700', color: '#0072D6' },
});
