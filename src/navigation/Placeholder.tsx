import { useRoute } from '@react-navigation/native';
import { StyleSheet, Text, View } from 'react-native';

/** Stands where a screen has not been built yet. */
export const Placeholder = ({ name }: { name?: string }) => {
  const route = useRoute();
  return (
    <View style={styles.page}>
      <Text accessibilityRole="header">{name ?? route.name}</Text>
    </View>
  );
};

const styles = StyleSheet.create({ page: { flex: 1, alignItems: 'center', justifyContent: 'center' } });
