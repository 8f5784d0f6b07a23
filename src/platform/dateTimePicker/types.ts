/** Shown as long as it is mounted; ends with one of the two calls. Another `mode` asks anew, in the same layer. */
export type DateTimePickerProps = {
  /** A day keeps the time of day of `value`, a time (24 hours) its day. */
  mode: 'date' | 'time';
  value: Date;
  minimum?: Date;
  maximum?: Date;
  /** The zone whose clock is shown; the device's when it is left out. */
  timeZone?: string;
  onConfirm: (value: Date) => void;
  onCancel: () => void;
};
