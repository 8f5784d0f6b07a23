import type { ReactNode } from 'react';
import { View } from 'react-native';
import { styles } from './styles';

export const PreDepartureInfoCard = ({ icon, content }: { icon: ReactNode; content: ReactNode }) => (
  <View style={styles.cautionContainer}>
    <View style={styles.cautionImageContainer}>{icon}</View>
    <View style={styles.cautionTextContainer}>{content}</View>
  </View>
);
