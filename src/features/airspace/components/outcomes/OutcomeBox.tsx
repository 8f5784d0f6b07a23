import { useState } from 'react';
import { StyleSheet, Text, TouchableOpacity, View } from 'react-native';
import { CircularIcon } from '@/components/icons/CircularIcon';
import { IconFA } from '@/components/icons/IconFA';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import type { OutcomeBoxLook, RuleGroup } from '../../rules/card/outcomes';

type Props = { look: OutcomeBoxLook; groups: RuleGroup[]; onGroupPress: (group: RuleGroup) => void };

const CIRCLE = { radius: moderateScale(15), iconSize: moderateScale(15), style: { alignSelf: 'center' } } as const;

/** The rules of one outcome, folded at first. */
export const OutcomeBox = ({ look, groups, onGroupPress }: Props) => {
  const [isExpanded, setIsExpanded] = useState(false);
  if (groups.length === 0) return null;
  const { outcome, icon, fill } = look;
  return (
    <View style={[styles.box, { borderColor: fill }]}>
      <TouchableOpacity
        accessibilityRole="button"
        accessibilityLabel={`${outcome}, ${groups.length}`}
        aria-expanded={isExpanded}
        onPress={() => setIsExpanded(!isExpanded)}
        style={styles.row}
      >
        <CircularIcon {...CIRCLE} {...icon} iconColor={look.iconColor} backgroundColor={fill} borderColor={fill} />
        <Text style={[commonFonts.textBoldDp16Black, styles.name]}>{outcome}</Text>
        <Text style={[commonFonts.textBoldDp16Black, { color: look.countColor }]}>{groups.length}</Text>
        <IconFA name={isExpanded ? 'caret-up' : 'caret-down'} color={appColors.gray1} />
      </TouchableOpacity>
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
    </View>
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
