import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { isUnserviceableCraft } from '@/features/maintenance/rules/serviceability';
import { TouchableOpacity } from '../buttons/presses';
import { IconCheck } from '../icons/IconCheck';
import {
  commonFonts,
  commonOptionLabel,
  commonOptionLabelFulfilled,
  commonOptionLabelGray1,
  commonOptionSubLabelFulfilled,
  commonOptionSubLabelOptional,
} from '../styles/fonts';
import { getItemSelectedColor } from '../styles/getItemSelectedColor';

type Id = number | string;
type Option<I extends Id> = { id: I; name: string };

type Props<I extends Id, U extends Id> = {
  /** Identifies this picker among those of its owner; passed to `onToggle`. */
  indicator?: string;
  label?: string;
  subtitle?: string;
  /** Shown before the subtitle. */
  labelPrefix?: ReactNode;
  isSelected?: boolean;
  isCollapsed?: boolean;
  list?: readonly Option<I>[];
  /** Options that the crew added by hand. */
  unlistedList?: readonly Option<U>[];
  onSelect?: (id: I) => void;
  onUnlistedSelect?: (id: U, name: string) => void;
  onToggle?: (indicator?: string) => void;
  /** Shown instead of the check icon. */
  image?: ReactNode;
  initialIcon?: string;
  fulfilledIcon?: string;
  fulfilledBackgroundColor?: string;
  backgroundColor?: string;
  labelStyle?: StyleProp<ViewStyle>;
  isUnserviceable?: boolean;
  currentMissionServiceabilitySignoffList?: Parameters<typeof isUnserviceableCraft>[0];
  viewingMode?: boolean;
  /** Shown above the options. */
  children?: ReactNode;
};

/**
 * Shows the current choice and opens a list to choose from. The owner holds the choice and whether the list is open.
 */
export const CollapsibleSelections = <I extends Id, U extends Id>(props: Props<I, U>) => {
  const { indicator, isSelected, isCollapsed, subtitle, viewingMode, fulfilledBackgroundColor } = props;
  const backgroundColor = props.backgroundColor || appColors.defaultSelectorBackgroundColor;

  const choose = (report: () => void) => () => {
    report();
    props.onToggle?.(indicator);
  };

  return (
    <View style={styles.container}>
      <TouchableOpacity
        accessibilityRole="button"
        aria-expanded={!isCollapsed}
        disabled={viewingMode}
        onPress={() => props.onToggle?.(indicator)}
        style={[styles.optionHeader, { backgroundColor }, !isCollapsed && styles.openHeader, props.labelStyle]}
      >
        <View style={styles.labels}>
          <Text
            style={[
              isSelected ? commonOptionLabelFulfilled : commonOptionLabel,
              isCollapsed && props.isUnserviceable && styles.unserviceable,
            ]}
          >
            {props.label}
          </Text>
          {(Boolean(subtitle) || props.labelPrefix) && (
            <View style={styles.secondLine}>
              {props.labelPrefix}
              {Boolean(subtitle) && (
                <Text style={isSelected ? commonOptionSubLabelFulfilled : commonOptionSubLabelOptional}>
                  {subtitle}
                </Text>
              )}
            </View>
          )}
        </View>
        <View style={styles.status}>
          {props.image || (
            <IconCheck
              isFulfilled={isSelected}
              type={props.initialIcon}
              fulfilledType={props.fulfilledIcon}
              fulfilledBackgroundColor={fulfilledBackgroundColor}
              fulfilledColor={getItemSelectedColor(fulfilledBackgroundColor)}
              defaultColor={viewingMode ? appColors.defaultRefreshIconColor : appColors.notSelected}
            />
          )}
        </View>
      </TouchableOpacity>
      {!isCollapsed && (
        <View style={[styles.collapsedContainer, { backgroundColor }]}>
          {props.children}
          <View style={styles.collapsiblePartContainer}>
            {props.list?.map(({ id, name }) => (
              <TouchableOpacity
                key={id}
                accessibilityRole="button"
                onPress={choose(() => props.onSelect?.(id))}
                style={styles.listItem}
              >
                <Text
                  style={[
                    commonOptionLabelGray1,
                    isUnserviceableCraft(props.currentMissionServiceabilitySignoffList, id) && styles.unserviceable,
                  ]}
                >
                  {name}
                </Text>
              </TouchableOpacity>
            ))}
            {props.unlistedList?.map(({ id, name }) => (
              <TouchableOpacity
                key={`unlisted-${id}`}
                accessibilityRole="button"
                onPress={choose(() => props.onUnlistedSelect?.(id, name))}
                style={styles.listItem}
              >
                <Text style={commonOptionLabelGray1}>{`${name} (Unlisted)`}</Text>
              </TouchableOpacity>
            ))}
          </View>
        </View>
      )}
    </View>
  );
};

const RADIUS = moderateScale(10);

export const styles = StyleSheet.create({
  container: { width: '100%' },
  optionHeader: {
    flexDirection: 'row',
    alignItems: 'center',
    width: '100%',
    minHeight: moderateScale(60),
    paddingHorizontal: moderateScale(10),
    borderRadius: RADIUS,
  },
  // Closes the gap, so that header and panel look like one shape.
  openHeader: { borderBottomLeftRadius: 0, borderBottomRightRadius: 0, marginBottom: -1, zIndex: 1 },
  labels: { width: '70%' },
  secondLine: { flexDirection: 'row', alignItems: 'center' },
  status: { width: '30%', alignItems: 'flex-end' },
  collapsedContainer: {
    width: '100%',
    paddingBottom: moderateScale(5),
    borderBottomLeftRadius: RADIUS,
    borderBottomRightRadius: RADIUS,
  },
  collapsiblePartContainer: { marginHorizontal: moderateScale(8) },
  listItem: { minHeight: 44, justifyContent: 'center', paddingVertical: RADIUS },
  unserviceable: { color: appColors.unserviceableRed },
});

export const fonts = StyleSheet.create({ timeLabel: commonFonts.textMediumDp10Default });
