export type Locale = {
  /** The user's languages as tags such as "en-AU", the preferred one first. */
  languageTags(): string[];
  /** The decimal separator of the user's number pad: "." or ",". */
  decimalSeparator(): string;
  /** The device's time zone, such as "Australia/Sydney". */
  timeZone(): string;
};
