import { useRoute } from '@react-navigation/native';
import { StyleSheet, Text, View } from 'react-native';

/** Stands where a screen has not been built yet. */
export const Placeholder = () => (
  <View style={styles.page}>
    <Text accessibilityRole="header">{useRoute().name}</Text>
  </View>
);

const styles = StyleSheet.create({ page: { flex: 1, alignItems: 'center', justifyContent: 'center' } });
