import { StyleSheet } from 'react-native';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';

export const GAP = moderateScale(12);
export const RADIUS = moderateScale(10);

const column = { width: '100%', maxWidth: moderateScale(520), alignSelf: 'center', padding: GAP, gap: GAP } as const;

export const IncidentReportStyles = StyleSheet.create({
  content: column,
  footer: column,
  row: { flexDirection: 'row', alignItems: 'center', gap: GAP },
  fill: { flex: 1 },
  frame: { borderWidth: 1, borderColor: appColors.gray3, borderRadius: RADIUS, backgroundColor: appColors.white },
});
