import { StyleSheet, Text, View } from 'react-native';
import { shared } from './styles';

export const LabelledValue = ({ label, value }: { label: string; value?: string | number }) => (
  <View style={shared.row}>
    <Text style={shared.bold}>{label}</Text>
    <Text style={[shared.text, styles.value]}>{value}</Text>
  </View>
);

const styles = StyleSheet.create({ value: { flex: 1, textAlign: 'right' } });
