export type DeviceInfo = {
  /** "web" in a browser. Read it each time, do not keep it: tests let the browser play a phone. */
  readonly os: 'android' | 'ios' | 'web';
  /** Android's API level, 0 elsewhere. */
  readonly apiLevel: number;
  readonly manufacturer: string;

  readonly appName: string;
  /** The version that people see, such as "5.13.0". */
  readonly version: string;
  readonly buildNumber: string;
  /** The version, a dot and the build number. */
  readonly readableVersion: string;

  readonly systemName: string;
  readonly systemVersion: string;
  readonly deviceName: string;
  readonly deviceType: 'Handset' | 'Tablet';
  readonly deviceId: string;
  readonly hardware: string;
  readonly product: string;
  readonly hasNotch: boolean;

  /** Stays the same for as long as the app is installed. */
  uniqueId(): Promise<string>;
  hasCamera(): Promise<boolean>;
};
