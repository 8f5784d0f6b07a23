/**
 * Shown for as long as it is mounted; calls either `onConfirm` or `onCancel`. A changed `mode` asks again in the same
 * dialog.
 */
export type DateTimePickerProps = {
  /** "date" changes the day and keeps the time of `value`; "time" changes the time (24 hours) and keeps the day. */
  mode: 'date' | 'time';
  value: Date;
  minimum?: Date;
  maximum?: Date;
  /** The zone whose clock is shown; the device's when it is left out. */
  timeZone?: string;
  onConfirm: (value: Date) => void;
  onCancel: () => void;
};
