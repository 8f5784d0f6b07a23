import { StyleSheet, View } from 'react-native';
import { Craft } from '@/assets/imgs/Craft';
import { moderateScale } from '@/core/sizes';
import { getTextColorOnFill } from '@/core/textColour';

export const CraftPicture = ({ fill }: { fill: string }) => (
  <View style={[styles.disc, { backgroundColor: fill }]}>
    <Craft color={getTextColorOnFill(fill)} />
  </View>
);

const SIZE = moderateScale(40);

const styles = StyleSheet.create({ disc: { width: SIZE, height: SIZE, borderRadius: SIZE / 2, padding: SIZE / 8 } });
