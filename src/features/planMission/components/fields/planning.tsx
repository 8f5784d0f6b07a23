import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { Button } from '@/components/buttons/Button';
import { DataTimePicker } from '@/components/inputs/DataTimePicker';
import { NumberInput } from '@/components/inputs/NumberInput';
import { commonFonts } from '@/components/styles/fonts';
import { formatOrgDateTime } from '@/core/orgDates';
import { formatOrgHeight, getHeightUnitLabel } from '@/core/orgUnits';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { readWholeNumber } from '@/core/typedNumbers';
import { getCheckpointTimeZone } from '@/features/airspace/selectors';
import { getSelectedOrgDateFormats, getSelectedOrgUnitsPreferences } from '@/features/missions/selectors/list';
import { TimeOfDay } from '@/features/missions/types';
import { updateGeneralMissionDetails } from '../../actions/draft';
import { timeOfDayPickerItems, visualLineOfSightPickerItems } from '../../rules/constants';
import { secondToHourMinute } from '../../rules/duration';
import { editDuration, formatDuration, getTimeZoneItems } from '../../rules/fields/planning';
import { getRowTexts } from '../../rules/fields/rows';
import { hasRpa, isInputTextValid } from '../../rules/form/validation';
import { getPlanMissionRuleset, getServerTimezone, getUneditedPlan } from '../../selectors';
import { PlanMissionTitles as Titles } from '../../types';
import { InputList } from '../crew/InputList';
import { InputText } from '../form/InputText';
import { FieldInput, inputStyles } from './inputs';
import { toListProps, toTextProps, useDraftValue, useField } from './useField';

const { DEFAULT_SUBTITLE: REQUIRED, SUBTITLE_OPTIONAL: OPTIONAL } = Titles;

const usePlanningField = () => useField(hasRpa({ craftIds: useDraftValue('craftIds') }));

export const TimeZoneField = () => {
  const field = usePlanningField();
  const zone = useDraftValue('timeZone');
  const items = getTimeZoneItems(
    useSelector(getPlanMissionRuleset),
    useSelector(getCheckpointTimeZone),
    useSelector(getUneditedPlan)?.draftDetails?.timeZone,
    useSelector(getServerTimezone),
    zone,
  );
  return (
    <InputList
      {...toListProps(field)}
      {...getRowTexts(Titles.TITLE_TIME_ZONE, OPTIONAL, zone, field.isOpen)}
      convertedList={items}
      isOptional
      isFulfilled={Boolean(zone)}
      onSelect={(id) => {
        const chosen = items.find((item) => item.id === id)?.label;
        // Choosing the time zone that is already shown counts too. From then on no airspace check changes it.
        if (chosen) field.dispatch(updateGeneralMissionDetails(Titles.TITLE_TIME_ZONE, chosen));
      }}
    />
  );
};

/** The pickers return no seconds, so times are compared by the minute. */
const toMinutes = (date: Date) => Math.floor(date.getTime() / 60_000);

export const PlannedTimeField = () => {
  const field = usePlanningField();
  const time = useDraftValue('missionDate');
  const zone = useDraftValue('timeZone');
  const formats = useSelector(getSelectedOrgDateFormats);
  const [isDatePickerVisible, setDatePickerVisible] = useState(false);
  const local = formatOrgDateTime(time, formats, zone);
  return (
    <InputText
      {...toTextProps(field)}
      {...getRowTexts(Titles.TITLE_PLANNED_TIME, OPTIONAL, time && local, field.isOpen)}
      isFulfilled={Boolean(time)}
    >
      <View style={[inputStyles.inCard, styles.column]}>
        <Button
          title="Select"
          color={appColors.missionPlanning.activeIconBGColor}
          onPress={() => setDatePickerVisible(true)}
        />
        <Text style={commonFonts.textRegularDp14Black}>{`Local: ${local}`}</Text>
        <Text style={commonFonts.textRegularDp14Black}>{`UTC:   ${formatOrgDateTime(time, formats, 'UTC')}`}</Text>
      </View>
      <DataTimePicker
        isVisible={isDatePickerVisible}
        value={time ? new Date(time) : undefined}
        timeZone={zone}
        onDatePickerCancel={() => setDatePickerVisible(false)}
        onDatePickerDone={(date) => {
          setDatePickerVisible(false);
          if (time && toMinutes(date) === toMinutes(new Date(time))) return;
          field.dispatch(updateGeneralMissionDetails(Titles.TITLE_PLANNED_TIME, date.toISOString()));
        }}
      />
    </InputText>
  );
};

export const EstimatedDurationField = () => {
  const field = usePlanningField();
  const seconds = useDraftValue('missionEstimatedTime');

  const input = (part: 'hour' | 'minute', label: string) => (
    <NumberInput
      accessibilityLabel={label}
      selectTextOnFocus
      maxLength={2}
      read={readWholeNumber}
      value={secondToHourMinute(seconds)[part] || null}
      onChange={(value) => {
        const edited = editDuration(seconds, part, value ?? 0);
        field.dispatch(updateGeneralMissionDetails(Titles.TITLE_ESTIMATED_TIME, edited));
      }}
      onUnclearChange={(isUnclear) => field.markUnclear(part, isUnclear)}
      onSubmitEditing={field.close}
      style={[inputStyles.input, styles.number]}
    />
  );

  return (
    <InputText
      {...toTextProps(field)}
      {...getRowTexts(Titles.TITLE_ESTIMATED_TIME, OPTIONAL, seconds ? formatDuration(seconds) : null, field.isOpen)}
      isFulfilled={Boolean(seconds)}
    >
      <View style={[inputStyles.inCard, styles.row]}>
        {input('hour', 'Hours')}
        <Text style={commonFonts.textMediumDp16Black}>h</Text>
        {input('minute', 'Minutes')}
        <Text style={commonFonts.textMediumDp16Black}>m</Text>
      </View>
    </InputText>
  );
};

export const TimeOfDayField = () => {
  const field = usePlanningField();
  const timeOfDay = useDraftValue('timeOfDay');
  const shown = timeOfDay && (timeOfDay === TimeOfDay.DAY ? 'Day' : 'Night');
  return (
    <InputList
      {...toListProps(field)}
      {...getRowTexts(Titles.TITLE_TIME_OF_DAY, REQUIRED, shown, field.isOpen)}
      convertedList={timeOfDayPickerItems}
      isFulfilled={Boolean(timeOfDay)}
      onSelect={(id) => {
        const chosen = id === 1 ? TimeOfDay.DAY : TimeOfDay.NIGHT;
        if (chosen === timeOfDay) return;
        field.dispatch(updateGeneralMissionDetails(Titles.TITLE_TIME_OF_DAY, chosen));
      }}
    />
  );
};

export const VisualLineOfSightField = () => {
  const field = usePlanningField();
  const mode = useDraftValue('visualLineOfSight');
  return (
    <InputList
      {...toListProps(field)}
      {...getRowTexts(Titles.TITLE_VISUAL_LINE_OF_SIGHT, REQUIRED, mode, field.isOpen)}
      convertedList={visualLineOfSightPickerItems}
      isFulfilled={Boolean(mode)}
      onSelect={(id) => {
        const chosen = visualLineOfSightPickerItems.find((item) => item.id === id)?.label;
        if (!chosen || chosen === mode) return;
        field.dispatch(updateGeneralMissionDetails(Titles.TITLE_VISUAL_LINE_OF_SIGHT, chosen));
      }}
    />
  );
};

export const MaximumHeightField = () => {
  const field = usePlanningField();
  const height = useDraftValue('maximumHeight');
  const unit = useSelector(getSelectedOrgUnitsPreferences)?.heightUnit;
  return (
    <InputText
      {...toTextProps(field)}
      {...getRowTexts(
        Titles.TITLE_MAXIMUM_HEIGHT,
        OPTIONAL,
        height ? formatOrgHeight(height, unit) : null,
        field.isOpen,
      )}
      isOptional
      isFulfilled={Boolean(height)}
    >
      <View style={[inputStyles.inCard, styles.row]}>
        <NumberInput
          accessibilityLabel={Titles.TITLE_MAXIMUM_HEIGHT}
          maxLength={5}
          read={readWholeNumber}
          value={height}
          onChange={(value) => {
            field.dispatch(updateGeneralMissionDetails(Titles.TITLE_MAXIMUM_HEIGHT, value));
            field.form.markChosenByHand('maximumHeight');
          }}
          onUnclearChange={(isUnclear) => field.markUnclear('height', isUnclear)}
          onSubmitEditing={field.close}
          style={[inputStyles.input, styles.number]}
        />
        <Text style={commonFonts.textMediumDp16Black}>{`${getHeightUnitLabel(unit)} AGL`}</Text>
      </View>
    </InputText>
  );
};

const LINES = {
  emergencyContacts: Titles.TITLE_EMERGENCY_CONTACTS,
  radioFrequencies: Titles.TITLE_RADIO_FREQUENCIES,
} as const;

const LineField = ({ name }: { name: keyof typeof LINES }) => {
  const field = usePlanningField();
  const text = useDraftValue(name);
  const title = LINES[name];
  return (
    <InputText
      {...toTextProps(field)}
      {...getRowTexts(title, OPTIONAL, text, field.isOpen)}
      isOptional
      isFulfilled={isInputTextValid(text)}
    >
      <FieldInput
        accessibilityLabel={title}
        value={text ?? ''}
        onChangeText={(typed) => {
          field.dispatch(updateGeneralMissionDetails(title, typed));
        }}
        onSubmitEditing={field.close}
      />
    </InputText>
  );
};

export const EmergencyContactsField = () => <LineField name="emergencyContacts" />;
export const RadioFrequenciesField = () => <LineField name="radioFrequencies" />;

const GAP = moderateScale(10);

const styles = StyleSheet.create({
  column: { gap: GAP },
  row: { flexDirection: 'row', alignItems: 'center', gap: GAP },
  number: { flex: 1, minWidth: 0, textAlign: 'right' },
});
