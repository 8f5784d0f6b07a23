import { useEffect, useEffectEvent, useState } from 'react';
import { instantOf, wallClock } from '@/core/zones';
import { backButton } from '../backButton';
import { locale } from '../locale';
import { PickerDialog } from './PickerDialog';
import type { DateTimePickerProps } from './types';

const PATTERNS = { date: 'YYYY-MM-DD', time: 'HH:mm' } as const;

const Step = ({
  mode,
  value,
  minimum,
  maximum,
  timeZone = locale.timeZone(),
  onConfirm,
  onCancel,
}: DateTimePickerProps) => {
  const write = (date: Date | undefined, part = mode) => date && wallClock(date, timeZone).format(PATTERNS[part]);
  const [text, setText] = useState(() => write(value) ?? '');

  // Keeps the back button from the screen below, as the picker's own window does on a phone.
  const takeBack = useEffectEvent(() => {
    onCancel();
    return true;
  });
  useEffect(() => backButton.watch(takeBack), []);

  const confirm = () => {
    if (!text) return;
    const day = mode === 'date' ? text : write(value, 'date');
    const time = mode === 'time' ? text : write(value, 'time');
    const picked = instantOf(`${day}T${time}`, timeZone);
    // The field only limits whole days: on the first and the last one the time may lie outside the limits.
    if (minimum && picked < minimum) onConfirm(minimum);
    else if (maximum && picked > maximum) onConfirm(maximum);
    else onConfirm(picked);
  };

  return (
    <PickerDialog title={mode === 'date' ? 'Date' : 'Time'} onConfirm={confirm} onCancel={onCancel}>
      <input
        type={mode}
        aria-label={mode === 'date' ? 'Date' : 'Time'}
        value={text}
        min={write(minimum)}
        max={write(maximum)}
        onChange={({ target }) => setText(target.value)}
        style={{
          minHeight: 48,
          padding: '0 12px',
          font: "20px 'Roboto-Regular'",
          border: '2px solid #828282',
          borderRadius: 8,
        }}
      />
    </PickerDialog>
  );
};

export const DateTimePicker = (props: DateTimePickerProps) => <Step key={props.mode} {...props} />;
