import type { AppStateName } from './appState/types';
import { isTestBuild } from './config/settings';
import type { Config } from './config/types';
import type { Breadcrumb } from './crashReporter/types';
import type { DeviceInfo } from './deviceInfo/types';
import type { LocalNotification, NotificationChannel } from './localNotifications/types';
import type { TestMap } from './map/index.web';
import type { PermissionId, PermissionResult } from './permissions/types';
import type { PositionCoordinates } from './position/types';

export type SentReport = { user: { id: string } | null; breadcrumbs: Breadcrumb[] } & (
  | { exception: unknown; scope?: unknown }
  | { message: string; level: string }
);

/** What a person or a test does to the browser that plays the phone, from outside the app. */
export type TestDevice = {
  /** Holds from the next reload on, until it is set to `{}`. */
  config: { set(changes: Partial<Config>): void };
  /** Lets the browser play another device, also after a reload. */
  info: { set(changes: Partial<Omit<DeviceInfo, 'uniqueId' | 'hasCamera'>>): void };
  /** Offline, every request of the page fails too. */
  network: { setOffline(isOffline: boolean): void };
  /** Null gives the word back to the browser. */
  position: {
    set(position: (Partial<PositionCoordinates> & { latitude: number; longitude: number }) | null): void;
    fail(code: number, message?: string): void;
  };
  /** "blocked" stays so when the app asks. */
  permissions: {
    set(answers: Partial<Record<PermissionId, PermissionResult>>): void;
    setAllFilesAccess(isGranted: boolean): void;
  };
  /** By its label; undefined until it is ready. */
  map: TestMap;
  nfc: { setSupported(isSupported: boolean): void; holdTag(tagId: string): void };
  back(): void;
  appState: { set(state: AppStateName): void };
  files: { write(path: string, text: string, lastModified?: number): Promise<void>; paths(): Promise<string[]> };
  sideLoaded: {
    /** From the next reload on the browser is an Android phone with a side-loaded build, by default with access to its files. */
    play(options?: { granted?: boolean }): void;
    /** A drone app leaves a flight log, by default now and unlike any other. Gives its path. */
    writeLog(time?: number | string, text?: string): Promise<string>;
  };
  /** `tick` does what the end of the interval would. */
  backgroundTask: { isRunning(): boolean; tick(): void };
  notifications: {
    channels(): NotificationChannel[];
    shown(): LocalNotification[];
    scheduled(): LocalNotification[];
    press(id: string, actionId?: string): void;
    dismiss(id: string): void;
  };
  push: { send(data: Record<string, string>): Promise<void> };
  analytics: { client: string; event: string; properties?: unknown }[];
  crashReports: SentReport[];
  /** For what no tap leads to, and to wait for the state to be written. */
  app: {
    dispatch(action: { type: string; payload?: unknown }): unknown;
    flush(): Promise<void>;
    navigate(route: string, params?: object): void;
  };
};

declare global {
  interface Window {
    device: TestDevice;
  }
}

export const offerToTests = <K extends keyof TestDevice>(name: K, controls: TestDevice[K]) => {
  if (!isTestBuild) return;
  window.device ??= {} as TestDevice;
  window.device[name] = controls;
};
