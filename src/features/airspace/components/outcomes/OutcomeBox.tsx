import { type ReactNode, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { TouchableOpacity } from '@/components/buttons/presses';
import { CircularIcon } from '@/components/icons/CircularIcon';
import { IconFA } from '@/components/icons/IconFA';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import type { OutcomeBoxLook, RuleGroup } from '../../rules/card/outcomes';

type FrameProps = {
  look: OutcomeBoxLook;
  count: number;
  /** Undefined for a box that opens a dialog instead of expanding. */
  isExpanded?: boolean;
  onPress: () => void;
  children?: ReactNode;
};

type Props = {
  look: OutcomeBoxLook;
  groups: RuleGroup[];
  onGroupPress: (group: RuleGroup) => void;
  /** For a parent that keeps the expanded state even while the box is not shown. */
  expansion?: [isExpanded: boolean, setIsExpanded: (isExpanded: boolean) => void];
};

const CIRCLE = { radius: moderateScale(15), iconSize: moderateScale(15), style: { alignSelf: 'center' } } as const;

/** An outcome with the number of its rules. */
export const OutcomeFrame = ({ look, count, isExpanded, onPress, children }: FrameProps) => {
  const { outcome, icon, fill } = look;
  const caret = isExpanded ? 'caret-up' : 'caret-down';
  return (
    <View style={[styles.box, { borderColor: fill }]}>
      <TouchableOpacity
        accessibilityRole="button"
        accessibilityLabel={`${outcome}, ${count}`}
        aria-expanded={isExpanded}
        onPress={onPress}
        style={styles.row}
      >
        <CircularIcon {...CIRCLE} {...icon} iconColor={look.iconColor} backgroundColor={fill} borderColor={fill} />
        <Text style={[commonFonts.textBoldDp16Black, styles.name]}>{outcome}</Text>
        <Text style={[commonFonts.textBoldDp16Black, { color: look.countColor }]}>{count}</Text>
        <IconFA name={isExpanded === undefined ? 'caret-right' : caret} color={appColors.gray1} />
      </TouchableOpacity>
      {children}
    </View>
  );
};

/** The rules of one outcome, collapsed at first. */
export const OutcomeBox = ({ look, groups, onGroupPress, expansion }: Props) => {
  const own = useState(false);
  const [isExpanded, setIsExpanded] = expansion ?? own;
  if (groups.length === 0) return null;
  const { icon, fill } = look;
  return (
    <OutcomeFrame look={look} count={groups.length} isExpanded={isExpanded} onPress={() => setIsExpanded(!isExpanded)}>
      {isExpanded &&
        groups.map((group) => (
          <TouchableOpacity
            key={group.code}
            accessibilityRole="button"
            accessibilityLabel={group.messages?.name || `Rule ${group.code}`}
            onPress={() => onGroupPress(group)}
            style={[styles.row, styles.group]}
          >
            <CircularIcon
              {...CIRCLE}
              {...icon}
              text={group.reasons.length > 0 ? String(group.reasons.length) : undefined}
              iconColor={look.groupColor}
              borderColor={fill}
            />
            <Text numberOfLines={1} style={[commonFonts.textRegularDp16Black, styles.name]}>
              {group.messages?.name}
            </Text>
          </TouchableOpacity>
        ))}
    </OutcomeFrame>
  );
};

const styles = StyleSheet.create({
  box: { borderWidth: 1, borderLeftWidth: moderateScale(8), borderRadius: moderateScale(10) },
  row: {
    minHeight: moderateScale(52),
    flexDirection: 'row',
    alignItems: 'center',
    gap: moderateScale(10),
    paddingHorizontal: moderateScale(12),
  },
  group: { borderTopWidth: 1, borderColor: appColors.gray5 },
  name: { flex: 1 },
});
