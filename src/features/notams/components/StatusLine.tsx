import { StyleSheet, Text, View } from 'react-native';
import { IconFA } from '@/components/icons/IconFA';
import { SpinningIcon } from '@/components/icons/SpinningIcon';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { SPACE } from './styles';

const COLOURS = { busy: appColors.gray2, done: appColors.approvedGreen, failed: appColors.requiredTextColor };
const SIZE = moderateScale(16);

export type Status = { kind: keyof typeof COLOURS; text: string };

export const StatusLine = ({ kind, text }: Status) => {
  const color = COLOURS[kind];
  return (
    <View accessibilityRole="alert" style={styles.line}>
      {kind === 'busy' ? (
        <SpinningIcon size={SIZE} color={color} />
      ) : (
        <IconFA name={kind === 'done' ? 'circle-check' : 'triangle-exclamation'} size={SIZE} color={color} />
      )}
      <Text style={[styles.text, { color }]}>{text}</Text>
    </View>
  );
};

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center', gap: SPACE * 0.8 },
  text: { ...commonFonts.textRegularDp14Black, flex: 1 },
});
