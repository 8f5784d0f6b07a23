import type { ReactNode } from 'react';
import { Modal, Pressable, StyleSheet, Text, View } from 'react-native';

type Props = { title: string; children: ReactNode; onConfirm: () => void; onCancel: () => void };

export const PickerDialog = ({ title, children, onConfirm, onCancel }: Props) => (
  <Modal
    transparent
    animationType="fade"
    supportedOrientations={['portrait', 'landscape']}
    onRequestClose={onCancel}
    accessibilityLabel={title}
  >
    <View style={styles.backdrop}>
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
  </Modal>
);

const styles = StyleSheet.create({
  backdrop: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: 16, backgroundColor: '#0000008C' },
  box: { width: '100%', maxWidth: 380, padding: 20, paddingBottom: 8, borderRadius: 12, backgroundColor: '#FFF' },
  title: { marginBottom: 12, fontFamily: 'Roboto-Bold', fontSize: 20, fontWeight: '700', color: '#000' },
  buttons: { flexDirection: 'row', justifyContent: 'flex-end', marginTop: 12 },
  button: { minWidth: 72, minHeight: 48, alignItems: 'center', justifyContent: 'center' },
  label: { fontFamily: 'Roboto-Bold', fontSize: 17, fontWeight: '700', color: '#0072D6' },
});
