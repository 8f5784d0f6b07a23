import { Fragment } from 'react';
import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { TouchableOpacity } from '@/components/buttons/presses';
import { CircularIcon } from '@/components/icons/CircularIcon';
import { SpinningIcon } from '@/components/icons/SpinningIcon';
import {
  commonFonts,
  commonOptionLabel,
  commonOptionLabelFulfilled,
  commonOptionLabelGray1,
  commonOptionSubLabelFulfilled,
  commonOptionSubLabelOptional,
  commonOptionSubLabelRequired,
  commonSmallerOptionSubLabelGray2,
} from '@/components/styles/fonts';
import { getItemSelectedColor } from '@/components/styles/getItemSelectedColor';
import { DISABLED_OPACITY } from '@/core/constants/layout';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { type Grouping, groupListItems, type InputListItem } from '../../rules/listGroups';
import { PlanMissionTitles } from '../../types';
import { GAP, styles } from '../styles';

export type { InputListItem };

export type InputListProps = Grouping & {
  convertedList: readonly InputListItem[];
  /** Called when the header is pressed and after every choice. */
  onToggle: () => void;
  onSelect: (id: number, groupIndex?: number) => void;
  title: string;
  subtitle: string;
  isFulfilled?: boolean;
  /** True while the list is open. */
  isCollapsed?: boolean;
  isDisabled?: boolean;
  /** Passed on to `onSelect`. */
  groupIndex?: number;
  isOptional?: boolean;
  /** Keeps a disabled row from being dimmed. */
  viewOnly?: boolean;
  optionalSubtitle?: string;
  customStyle?: { item?: StyleProp<ViewStyle>; colors?: { fulfilledBackgroundColor?: string } };
  customOptionalSubtitle?: string;
  customOptionalSubtitleLoading?: boolean;
};

const accent = appColors.missionPlanning;

const subtitleStyle = ({ isFulfilled, subtitle }: InputListProps) => {
  if (isFulfilled) return commonOptionSubLabelFulfilled;
  const isMissing = subtitle === PlanMissionTitles.DEFAULT_SUBTITLE || subtitle.includes('No workflows');
  return isMissing ? commonOptionSubLabelRequired : commonOptionSubLabelOptional;
};

const Options = (props: InputListProps) => {
  const { convertedList, groupIndex, onSelect, onToggle } = props;
  const choose = (id: number) => {
    if (groupIndex === undefined) onSelect(id);
    else onSelect(id, groupIndex);
    onToggle();
  };
  return (
    <View style={styles.itemPanel}>
      {groupListItems(convertedList, props).map(({ title, items }, index) => (
        <Fragment key={index}>
          {title !== undefined && (
            <View style={own.divider}>
              <Text accessibilityRole="header" style={own.dividerTitle}>
                {title}
              </Text>
              <View style={own.rule} />
            </View>
          )}
          {items.map(({ id, label, forNullValue }) => (
            <TouchableOpacity
              key={id}
              accessibilityRole="button"
              onPress={() => choose(id)}
              style={[own.option, forNullValue && own.noneOption]}
            >
              <Text style={commonOptionLabelGray1}>{label}</Text>
            </TouchableOpacity>
          ))}
        </Fragment>
      ))}
    </View>
  );
};

/** A row that shows one choice and opens the list of options. The parent holds the choice and the open flag. */
export const InputList = (props: InputListProps) => {
  const { isFulfilled, isDisabled, isOptional, customStyle } = props;
  // If the draft is locked while the list is open, nothing more can be chosen.
  const isOpen = Boolean(props.isCollapsed) && !isDisabled;
  return (
    <View>
      <TouchableOpacity
        accessibilityRole="button"
        aria-expanded={isOpen}
        disabled={isDisabled}
        onPress={() => props.onToggle()}
        style={[styles.item, isOpen && styles.itemOpen, isDisabled && !props.viewOnly && own.dimmed, customStyle?.item]}
      >
        <View style={styles.itemText}>
          <Text style={isFulfilled ? commonOptionLabelFulfilled : commonOptionLabel}>{props.title}</Text>
          <Text style={subtitleStyle(props)}>{props.subtitle}</Text>
          {Boolean(props.optionalSubtitle) && (
            <Text style={commonSmallerOptionSubLabelGray2}>{props.optionalSubtitle}</Text>
          )}
          {Boolean(props.customOptionalSubtitle) && (
            <View style={own.line}>
              <Text style={commonSmallerOptionSubLabelGray2}>{props.customOptionalSubtitle}</Text>
              {props.customOptionalSubtitleLoading && <SpinningIcon size={moderateScale(11)} color={appColors.gray2} />}
            </View>
          )}
        </View>
        <CircularIcon
          isFulfilled={isFulfilled}
          name={isOpen ? 'chevron-up' : 'chevron-down'}
          type="Feather"
          iconColor={accent.defaultIconColor}
          backgroundColor={accent.defaultIconBGColor}
          borderColor={isOptional ? accent.defaultIconBoardColor : accent.defaultIconBGColor}
          borderStyle={isOptional ? 'dashed' : 'solid'}
          fulfilledName="check"
          fulfilledType="FontAwesome"
          fulfilledBackgroundColor={customStyle?.colors?.fulfilledBackgroundColor ?? accent.activeIconBGColor}
          fulfilledIconColor={getItemSelectedColor(accent.activeIconBGColor)}
          style={styles.itemIcon}
        />
      </TouchableOpacity>
      {isOpen && <Options {...props} />}
    </View>
  );
};

const own = StyleSheet.create({
  dimmed: { opacity: DISABLED_OPACITY },
  line: { flexDirection: 'row', alignItems: 'center', gap: moderateScale(4) },
  option: { minHeight: 48, justifyContent: 'center', paddingVertical: GAP },
  noneOption: { borderBottomWidth: 1, borderBottomColor: appColors.separatingLine },
  divider: { flexDirection: 'row', alignItems: 'center', gap: GAP, marginTop: GAP },
  dividerTitle: { ...commonFonts.textMediumDp12Gray2, flexShrink: 1 },
  rule: { flexGrow: 1, height: 1, backgroundColor: appColors.separatingLine },
});
