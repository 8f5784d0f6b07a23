import { clamp } from 'es-toolkit';
import { useState } from 'react';
import { DateTimePicker } from '@/platform/dateTimePicker';

type Props = {
  isVisible: boolean;
  onDatePickerDone: (date: Date) => void;
  onDatePickerCancel: () => void;
  /** Asks for a day only, without a time. */
  isDateMode?: boolean;
  /**
   * For events in the past: without limits of its own, the picker ends at the current time instead of beginning there.
   */
  isBackward?: boolean;
  value?: Date;
  minimumDate?: Date;
  maximumDate?: Date;
  timeZone?: string;
};

type PickerState = 'hidden' | 'datePicker' | 'timePicker';

const firstDay = new Date(2020, 1, 1);
const lastDay = new Date(2040, 0, 31);

/** Asks for a day, then for a time. After an answer it stays hidden until `isVisible` has been false. */
export const DataTimePicker = ({ isVisible, isDateMode, isBackward, timeZone, ...props }: Props) => {
  const start: PickerState = isVisible ? 'datePicker' : 'hidden';
  const [wasVisible, setWasVisible] = useState(isVisible);
  const [pickerState, setPickerState] = useState<PickerState>(start);
  const [date, setDate] = useState<Date>();

  if (wasVisible !== isVisible) {
    setWasVisible(isVisible);
    setPickerState(start);
  }

  const done = (picked: Date) => {
    setPickerState('hidden');
    props.onDatePickerDone(picked);
  };
  const cancel = () => {
    setPickerState('hidden');
    props.onDatePickerCancel();
  };

  if (pickerState === 'hidden') return null;
  if (pickerState === 'timePicker')
    return (
      <DateTimePicker mode="time" value={date ?? new Date()} timeZone={timeZone} onConfirm={done} onCancel={cancel} />
    );
  const now = new Date();
  const minimum = props.minimumDate ?? (isBackward ? firstDay : now);
  const maximum = props.maximumDate ?? (isBackward ? now : lastDay);
  return (
    <DateTimePicker
      mode="date"
      // If the value lay outside the limits, an iPhone would show another day than the one that it confirms.
      value={new Date(clamp(Number(props.value ?? now), Number(minimum), Number(maximum)))}
      minimum={minimum}
      maximum={maximum}
      timeZone={timeZone}
      onConfirm={(picked) => {
        if (isDateMode) return done(picked);
        setDate(picked);
        setPickerState('timePicker');
      }}
      onCancel={cancel}
    />
  );
};
