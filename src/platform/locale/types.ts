export type Locale = {
  /** The user's languages as tags such as "en-AU", the preferred one first. */
  languageTags(): string[];
  /** The device's time zone, such as "Australia/Sydney". */
  timeZone(): string;
};
