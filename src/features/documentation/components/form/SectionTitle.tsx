import { View } from 'react-native';
import { SectionHeaderAdvanced } from '@/components/texts/SectionHeader';
import { moderateScale } from '@/core/sizes';
import { styles } from './styles';

type Props = {
  title: string;
  color: string;
  /** Makes the tab as wide as its place, and keeps so much of its right end free. */
  roomAtEnd?: number;
};

export const SectionTitle = ({ title, color, roomAtEnd }: Props) => (
  <View style={styles.tab}>
    <SectionHeaderAdvanced
      name={title}
      paddingLeft={moderateScale(14)}
      style={[roomAtEnd ? styles.wide : styles.threeQuarters, { borderTopColor: color }]}
      textWidth={roomAtEnd ? [styles.wide, { paddingRight: roomAtEnd }] : styles.threeQuarters}
    />
  </View>
);
