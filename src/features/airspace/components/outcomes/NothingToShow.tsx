import { View } from 'react-native';
import { Stars } from '@/assets/imgs/missionDetails/Stars';
import { flex } from '@/components/styles/layout';
import { moderateScale } from '@/core/sizes';

export const NothingToShow = () => (
  <View style={[flex.flexGrow_1, flex.centerParent]}>
    <Stars width={moderateScale(140)} />
  </View>
);
