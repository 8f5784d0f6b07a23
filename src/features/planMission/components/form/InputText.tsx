import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { TouchableOpacity } from '@/components/buttons/presses';
import { CircularIcon } from '@/components/icons/CircularIcon';
import {
  commonOptionLabel,
  commonOptionLabelFulfilled,
  commonOptionSubLabelFulfilled,
  commonOptionSubLabelOptional,
  commonOptionSubLabelRequired,
} from '@/components/styles/fonts';
import { DISABLED_OPACITY } from '@/core/constants/layout';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { keyboard } from '@/platform/keyboard';
import { PlanMissionTitles } from '../../types';

type Props = {
  title: string;
  subtitle: string;
  isActive: boolean;
  isFulfilled: boolean;
  /** Gives the icon a dashed border. */
  isOptional?: boolean;
  disabled?: boolean;
  /** Keeps a disabled row from being dimmed. */
  viewOnly?: boolean;
  onPress: () => void;
  /** Shown below the row while it is open. */
  children?: ReactNode;
};

const colors = appColors.missionPlanning;

const subtitleStyle = ({ isFulfilled, subtitle }: Props) => {
  if (isFulfilled) return commonOptionSubLabelFulfilled;
  return subtitle === PlanMissionTitles.DEFAULT_SUBTITLE ? commonOptionSubLabelRequired : commonOptionSubLabelOptional;
};

/** A row of the planning form that opens to show its input. */
export const InputText = (props: Props) => {
  const { title, subtitle, isActive, isFulfilled, isOptional, disabled, viewOnly, onPress, children } = props;
  return (
    <View style={[styles.card, disabled && !viewOnly && styles.disabled]}>
      <TouchableOpacity
        accessibilityRole="button"
        aria-expanded={isActive}
        disabled={disabled}
        onPress={() => {
          keyboard.dismiss();
          onPress();
        }}
        style={styles.row}
      >
        <View style={styles.labels}>
          <Text numberOfLines={2} style={isFulfilled ? commonOptionLabelFulfilled : commonOptionLabel}>
            {title}
          </Text>
          <Text style={subtitleStyle(props)}>{subtitle}</Text>
        </View>
        <CircularIcon
          isFulfilled={isFulfilled}
          name={isActive ? 'chevron-up' : 'chevron-down'}
          type="Feather"
          fulfilledName="check"
          fulfilledType="FontAwesome"
          iconColor={colors.defaultIconColor}
          backgroundColor={colors.defaultIconBGColor}
          fulfilledBackgroundColor={colors.activeIconBGColor}
          borderStyle={isOptional ? 'dashed' : 'solid'}
          borderColor={isOptional ? colors.defaultIconBoardColor : appColors.white}
          style={styles.icon}
        />
      </TouchableOpacity>
      {isActive && children}
    </View>
  );
};

const styles = StyleSheet.create({
  card: { width: '100%', borderRadius: moderateScale(10), backgroundColor: appColors.inputBackground },
  disabled: { opacity: DISABLED_OPACITY },
  row: { flexDirection: 'row', minHeight: moderateScale(60), paddingHorizontal: moderateScale(10) },
  labels: { flex: 1, justifyContent: 'center', paddingVertical: moderateScale(5), paddingRight: moderateScale(8) },
  icon: { alignSelf: 'center' },
});
