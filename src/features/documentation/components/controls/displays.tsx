import { Text, View } from 'react-native';
import { fonts, styles } from './styles';
import type { ControlProps } from './types';

export const WarningControl = ({ control, viewingMode }: ControlProps) =>
  viewingMode ? null : (
    <View style={[styles.card, styles.padded, styles.warningContainer]}>
      <Text style={fonts.warningBody}>{control.description}</Text>
    </View>
  );

export const InfoControl = ({ control, viewingMode }: ControlProps) =>
  viewingMode ? null : (
    <View style={[styles.card, styles.padded, styles.infoContainer]}>
      <Text style={fonts.infoBody}>{control.description}</Text>
    </View>
  );

export const CalculatedControl = ({ control, value }: ControlProps) => (
  <View role="group" accessibilityLabel={control.label} style={[styles.card, styles.padded]}>
    <Text style={fonts.input}>{control.label}</Text>
    <Text style={fonts.mediumInput}>{value}</Text>
  </View>
);
