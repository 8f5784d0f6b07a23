import NativePicker, { DateTimePickerAndroid } from '@react-native-community/datetimepicker';
import { useEffect, useEffectEvent, useState } from 'react';
import { Platform, useWindowDimensions } from 'react-native';
import { PickerDialog } from './PickerDialog';
import type { DateTimePickerProps } from './types';

const AndroidPicker = ({ mode, value, minimum, maximum, timeZone, onConfirm, onCancel }: DateTimePickerProps) => {
  const confirm = useEffectEvent(onConfirm);
  const cancel = useEffectEvent(onCancel);
  const open = useEffectEvent(
    (listeners: { onValueChange: (_: unknown, picked: Date) => void; onDismiss: () => void; onError: () => void }) =>
      DateTimePickerAndroid.open({
        mode,
        value,
        is24Hour: true,
        timeZoneName: timeZone,
        ...(mode === 'date' ? { minimumDate: minimum, maximumDate: maximum } : {}),
        ...listeners,
      }),
  );
  useEffect(() => {
    let isShown = true;
    open({
      onValueChange: (_, picked) => isShown && confirm(picked),
      onDismiss: () => isShown && cancel(),
      onError: () => isShown && cancel(),
    });
    return () => {
      isShown = false; // closing the dialog below would otherwise count as "Cancel"
      DateTimePickerAndroid.dismiss(mode);
    };
  }, [mode]);
  return null;
};

/**
 * The window height that the calendar and its buttons need. Lower windows, as on a phone held sideways, get wheels.
 */
const ROOM_FOR_CALENDAR = 520;

const IosPicker = ({ mode, value, minimum, maximum, timeZone, onConfirm, onCancel }: DateTimePickerProps) => {
  const { height } = useWindowDimensions();
  const [choice, setChoice] = useState({ mode, picked: value });
  if (choice.mode !== mode) setChoice({ mode, picked: value });
  const { picked } = choice;
  return (
    <PickerDialog title={mode === 'date' ? 'Date' : 'Time'} onConfirm={() => onConfirm(picked)} onCancel={onCancel}>
      <NativePicker
        key={mode}
        mode={mode}
        display={mode === 'date' && height >= ROOM_FOR_CALENDAR ? 'inline' : 'spinner'}
        value={picked}
        minimumDate={minimum}
        maximumDate={maximum}
        timeZoneName={timeZone}
        locale={mode === 'time' ? 'en_GB' : undefined} // British times have 24 hours
        themeVariant="light"
        onValueChange={(_, date) => setChoice({ mode, picked: date })}
      />
    </PickerDialog>
  );
};

export const DateTimePicker = Platform.OS === 'android' ? AndroidPicker : IosPicker;
