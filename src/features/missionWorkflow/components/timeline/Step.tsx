import { StyleSheet, Text, View } from 'react-native';
import { Pressable } from '@/components/buttons/presses';
import { IconBase } from '@/components/icons/IconBase';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getTextColorOnFill } from '@/core/textColour';
import type { TIMELINE_CONFIGURATION } from '../../rules/timeline';

export type TimelineLook = (typeof TIMELINE_CONFIGURATION)[number];

const NAMES = ['Pre-Mission', 'Pre-Flight', 'In-Flight', 'Post-Flight', 'Post-Mission'];

/** The line from the centre of one step's circle to the centre of the next. */
const LineStep = ({ size, ...look }: { size: number; height: number; backgroundColor?: string }) => (
  <View style={[styles.line, look, { top: (size - look.height) / 2 }]} />
);

type Props = {
  /** The position among all five steps, including a hidden one. */
  index: number;
  size: number;
  /** The number in the badge; -1 for no badge. */
  flag: number;
  stepConfiguration: TimelineLook;
  isTimelineActive: boolean;
  onStepPress: () => void;
};

export const Step = ({ index, size, flag, stepConfiguration: look, isTimelineActive, onStepPress }: Props) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel={`Timeline: ${NAMES[index]}${flag === -1 ? '' : `, ${flag} done`}`}
    disabled={isTimelineActive}
    onPress={onStepPress}
    style={styles.cell}
  >
    {look.hasLine[index] && (
      <LineStep size={size} height={isTimelineActive ? 3 : 2} backgroundColor={look.lineColor[index]} />
    )}
    <View style={[styles.round, { width: size, height: size, backgroundColor: look.backgroundColor[index] }]}>
      <IconBase
        type={look.iconContent[index] ?? ''}
        color={look.contentColor[index]}
        size={isTimelineActive ? 20 : 15}
      />
    </View>
    {flag !== -1 && (
      <View style={[styles.round, styles.badge, { minWidth: size / 2, height: size / 2 }]}>
        <Text style={styles.count}>{flag}</Text>
      </View>
    )}
  </Pressable>
);

const styles = StyleSheet.create({
  // The badge overlaps the padding, which also makes a small step large enough to tap.
  cell: { flex: 1, alignItems: 'center', paddingBottom: 10 },
  line: { position: 'absolute', left: '50%', width: '100%', pointerEvents: 'none' },
  round: { borderRadius: 100, alignItems: 'center', justifyContent: 'center' },
  badge: { position: 'absolute', bottom: 0, backgroundColor: appColors.rtfColor },
  count: { fontSize: moderateScale(12), fontWeight: '300', color: getTextColorOnFill(appColors.rtfColor) },
});
