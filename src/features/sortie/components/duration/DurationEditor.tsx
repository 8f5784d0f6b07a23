import { Fragment, type ReactNode, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { Craft } from '@/assets/imgs/Craft';
import { EditButton } from '@/components/buttons/IconButton';
import { ConnectedAdvancedModal } from '@/components/modals';
import { commonFonts } from '@/components/styles/fonts';
import { numberToString } from '@/core/durations';
import { moderateScale } from '@/core/sizes';
import type { FlightDuration } from '@/features/flightRecords/types';
import { readDurationDigits, toSeconds, typeDurationKey } from '../../rules/durationKeys';
import { DurationInput } from './DurationInput';

type DialogProps = {
  color: string;
  header?: string;
  /** Shown in the dialog's badge instead of the RPA. */
  icon?: ReactNode;
  onSave: (seconds: number) => void;
  onClose: () => void;
};

const DurationDialog = ({ color, header = 'Inputting Duration', icon, onSave, onClose }: DialogProps) => {
  const [digits, setDigits] = useState('');
  return (
    <ConnectedAdvancedModal
      isVisible
      header={header}
      separatingLine={false}
      customIcon={Craft}
      customerIcon={icon}
      themeColor={color}
      leftButtonText="Cancel"
      rightButtonText="Save"
      // The keypad opens empty. "Save" without any digits leaves the duration as it is.
      onRightButtonPress={() => digits && onSave(toSeconds(readDurationDigits(digits)))}
      onCloseModal={onClose}
      style={styles.dialog}
    >
      <DurationInput
        value={digits}
        onValueChange={(key) => setDigits((typed) => typeDurationKey(typed, key))}
        buttonColor={color}
      />
    </ConnectedAdvancedModal>
  );
};

type Props = Omit<DialogProps, 'onClose'> & { duration: FlightDuration; showUnits?: boolean };

const UNITS = [
  ['hours', 'hr'],
  ['minutes', 'min'],
  ['seconds', 'sec'],
] as const;

/** A flight's duration, and the pencil that opens the keypad. */
export const DurationEditor = ({ duration, showUnits, ...dialog }: Props) => {
  const [isAmendingDuration, setAmendingDuration] = useState(false);
  const label = `Duration ${UNITS.map(([part]) => numberToString(duration[part])).join(':')}`;
  return (
    <View style={styles.row}>
      <View accessible accessibilityLabel={label} style={styles.parts}>
        {UNITS.map(([part, unit], i) => (
          <Fragment key={part}>
            {i > 0 && <Text style={styles.digits}>:</Text>}
            <View style={styles.part}>
              <Text style={styles.digits}>{numberToString(duration[part])}</Text>
              {showUnits && <Text style={commonFonts.textRegularDp14Gray2}>{unit}</Text>}
            </View>
          </Fragment>
        ))}
      </View>
      <EditButton
        accessibilityLabel="Edit duration"
        backgroundColor={dialog.color}
        onPress={() => setAmendingDuration(true)}
      />
      {isAmendingDuration && <DurationDialog {...dialog} onClose={() => setAmendingDuration(false)} />}
    </View>
  );
};

const styles = StyleSheet.create({
  dialog: { width: '86%', height: '88%' },
  row: { flexDirection: 'row', alignItems: 'center', width: '100%' },
  parts: { flex: 1, flexDirection: 'row', justifyContent: 'center', gap: moderateScale(6) },
  part: { alignItems: 'center' },
  digits: { ...commonFonts.textBoldDp30Gray1, fontSize: moderateScale(38) },
});
