import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { Button } from '@/components/buttons/Button';
import { useOrgDateFormatting } from '@/components/hooks/useOrgDateFormatting';
import { DataTimePicker } from '@/components/inputs/DataTimePicker';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getCurrentDraftLockStatus } from '@/features/planMission/selectors';
import { deviceInfo } from '@/platform/deviceInfo';
import { type Condition, getConditionLabels, getRulesetOptionsBasedOnJurisdiction } from '../../rules/card/conditions';
import { getChosenHours } from '../../rules/card/timeWindow';
import {
  getAirspaceCheckJurisdiction,
  getAirspaceCheckParameters,
  getAirspaceJurisdiction,
  getCheckpointTimeZone,
} from '../../selectors';
import { AirspaceCheckParameterModal, type ModalContent } from './AirspaceCheckParameterModal';
import { CustomWindow } from './CustomWindow';
import { ManualEntry } from './ManualEntry';
import { type OnRadiusChange, useCheckSettings } from './useCheckSettings';
import { useTimeWindow } from './useTimeWindow';

export type AirspaceConditionsProps = {
  isUnsupported: boolean;
  /** For a parent that draws the flight area itself. */
  applyRadiusChangeToFlightArea?: OnRadiusChange;
};

const NAMES = { ruleset: 'Ruleset', height: 'Flight height', radius: 'Flight radius', time: 'Time window' };

/** The buttons for the four conditions of the check. Each change starts a new check. */
export const AirspaceConditions = ({ isUnsupported, ...host }: AirspaceConditionsProps) => {
  const parameters = useSelector(getAirspaceCheckParameters);
  const jurisdiction = useSelector(getAirspaceCheckJurisdiction);
  const record = useSelector(getAirspaceJurisdiction);
  const timeZone = useSelector(getCheckpointTimeZone);
  const viewOnly = useSelector(getCurrentDraftLockStatus);
  const { dateFormats } = useOrgDateFormatting();
  const settings = useCheckSettings(host.applyRadiusChangeToFlightArea);
  const time = useTimeWindow(settings.refresh);
  const [open, setOpen] = useState<Condition>();

  const rulesets = record?.rulesetList;
  const labels = getConditionLabels({ parameters, jurisdiction, rulesets, timeZone, dateFormats });
  const close = () => setOpen(undefined);
  const closing =
    <Args extends unknown[]>(apply: (...args: Args) => void) =>
    (...args: Args) => {
      setOpen(undefined);
      apply(...args);
    };
  const option = <T,>(title: string, value: T, current: unknown, apply: (value: T) => void) => ({
    title,
    selected: value === current && !time.isCustomDate,
    onPress: closing(() => apply(value)),
  });

  const contents: Record<Condition, ModalContent> = {
    ruleset: {
      title: 'Set Ruleset',
      options: getRulesetOptionsBasedOnJurisdiction(jurisdiction, rulesets).map((choice) =>
        option(choice.title, choice.identifier, parameters?.ruleset, () => settings.onRulesetSelect(choice)),
      ),
    },
    height: {
      title: 'Set Flight Height',
      options: [250, 400].map((feet) => option(`${feet} ft`, feet, parameters?.maximumHeight, settings.onHeightSelect)),
      custom: (
        <ManualEntry
          unit="ft"
          initial={parameters?.maximumHeight}
          onCancel={close}
          onSave={closing(settings.onHeightEnter)}
        />
      ),
    },
    radius: {
      title: 'Set Flight Radius',
      options: [30, 50, 200, 500].map((metres) =>
        option(`${metres}m`, metres, parameters?.radius, settings.onRadiusSelect),
      ),
      custom: (
        <ManualEntry unit="m" initial={parameters?.radius} onCancel={close} onSave={closing(settings.onRadiusEnter)} />
      ),
    },
    time: {
      title: 'Set Duration',
      options: [1, 2, 4, 8].map((hours) =>
        option(`Next ${hours}${hours === 1 ? 'hr' : 'hrs'}`, hours, getChosenHours(parameters), time.onTimeSelect),
      ),
      custom: (
        <CustomWindow held={time.held} onPick={time.pick} onCancel={closing(time.cancel)} onSave={closing(time.save)} />
      ),
    },
  };

  return (
    <View style={styles.row}>
      {(Object.keys(NAMES) as Condition[]).map((condition) => (
        <Button
          key={condition}
          autoHeight
          title={labels[condition]}
          accessibilityLabel={`${NAMES[condition]}: ${labels[condition]}`}
          // A flight area that is not a single circle has no radius to change.
          disabled={isUnsupported || viewOnly || (condition === 'radius' && parameters?.radius === null)}
          color={appColors.white}
          titleStyle={commonFonts.textMediumDp14Black}
          style={[styles.condition, condition === 'time' && styles.wholeLine]}
          onPress={() => setOpen(condition)}
        />
      ))}
      {open && !(time.picker.isVisible && deviceInfo.os === 'ios') && (
        <AirspaceCheckParameterModal {...contents[open]} onClose={close} />
      )}
      <DataTimePicker {...time.picker} />
    </View>
  );
};

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: moderateScale(8), padding: moderateScale(10) },
  condition: {
    flexGrow: 1,
    minHeight: moderateScale(44),
    paddingHorizontal: moderateScale(12),
    borderRadius: moderateScale(22),
    borderWidth: 1,
    borderColor: appColors.gray3,
  },
  wholeLine: { width: '100%' },
});
