import { StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { useOrgDateFormatting } from '@/components/hooks/useOrgDateFormatting';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { isValidWindow, type TimeWindow } from '../../rules/card/timeWindow';
import { calcTime } from '../../rules/texts';
import { getCheckpointTimeZone } from '../../selectors';
import { OptionButton } from './OptionButton';

type Props = { held: TimeWindow; onPick: (time: keyof TimeWindow) => void; onCancel: () => void; onSave: () => void };

export const CustomWindow = ({ held, onPick, onCancel, onSave }: Props) => {
  const timeZone = useSelector(getCheckpointTimeZone);
  const { dateFormats } = useOrgDateFormatting();
  const { local, utc } = calcTime(held.startTime, held.endTime, timeZone, dateFormats);
  const isValid = isValidWindow(held);
  const shown = (time: keyof TimeWindow) => (local ? `${local[time]} (Local)` : `${utc[time]} (UTC)`);
  return (
    <>
      <OptionButton title={`Start: ${shown('startTime')}`} onPress={() => onPick('startTime')} />
      <OptionButton
        title={`End: ${shown('endTime')}`}
        color={isValid ? undefined : appColors.unserviceableRed}
        onPress={() => onPick('endTime')}
      />
      {!isValid && <Text style={styles.warning}>Please ensure the duration does not exceed 24 hours</Text>}
      <OptionButton isHalf title="Cancel" onPress={onCancel} />
      <OptionButton isHalf title="Save" disabled={!isValid} onPress={onSave} />
      <View style={styles.zones}>
        {local && <Text style={styles.zone}>{`Location Timezone: ${timeZone}`}</Text>}
        <Text style={styles.zone}>{`Start: ${utc.startTime} (UTC)`}</Text>
        <Text style={styles.zone}>{`End: ${utc.endTime} (UTC)`}</Text>
      </View>
    </>
  );
};

const styles = StyleSheet.create({
  warning: {
    ...commonFonts.textRegularDp12Black,
    width: '100%',
    textAlign: 'center',
    color: appColors.unserviceableRed,
  },
  zones: { width: '100%' },
  zone: { ...commonFonts.textRegularDp14Default, textAlign: 'center' },
});
