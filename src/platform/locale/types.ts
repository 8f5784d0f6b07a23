export type Locale = {
  /** The user's languages as tags such as "en-AU", the preferred one first. */
  languageTags(): string[];
  /** What the user's number pad has between whole and part: "." or ",". */
  decimalSeparator(): string;
  /** The device's time zone, such as "Australia/Sydney". */
  timeZone(): string;
};
