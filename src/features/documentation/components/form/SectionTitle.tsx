import { View } from 'react-native';
import { SectionHeaderAdvanced } from '@/components/texts/SectionHeader';
import { moderateScale } from '@/core/sizes';
import { styles } from './styles';

type Props = {
  title: string;
  color: string;
  /** The space that is kept free at the right end of the title. The title then takes the full width. */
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
