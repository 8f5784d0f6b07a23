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

/** The type of `window.device`, by which a person or a test controls the phone that the browser plays. */
export type TestDevice = {
  /** Changes the configuration from the next reload on, until it is set to `{}`. */
  config: { set(changes: Partial<Config>): void };
  /** Lets the browser play another device, also after a reload. */
  info: { set(changes: Partial<Omit<DeviceInfo, 'uniqueId' | 'hasCamera'>>): void };
  /** While offline, every request of the page fails too. */
  network: { setOffline(isOffline: boolean): void };
  /** Null returns to the browser's own position. */
  position: {
    set(position: (Partial<PositionCoordinates> & { latitude: number; longitude: number }) | null): void;
    fail(code: number, message?: string): void;
  };
  /** Sets the permissions. One that is "blocked" stays so when the app asks for it. */
  permissions: {
    set(answers: Partial<Record<PermissionId, PermissionResult>>): void;
    setAllFilesAccess(isGranted: boolean): void;
  };
  /** Finds a map by its label; undefined until that map is ready. */
  map: TestMap;
  nfc: { setSupported(isSupported: boolean): void; holdTag(tagId: string): void };
  back(): void;
  appState: { set(state: AppStateName): void };
  files: { write(path: string, text: string, lastModified?: number): Promise<void>; paths(): Promise<string[]> };
  sideLoaded: {
    /**
     * Lets the browser play an Android phone with a side-loaded build from the next reload on, by default with access
     * to all files.
     */
    play(options?: { granted?: boolean }): void;
    /**
     * Writes a flight log as a drone app would, by default with the current time and a text of its own. Returns its
     * path.
     */
    writeLog(time?: number | string, text?: string): Promise<string>;
  };
  /** `tick` acts as if the interval had passed. */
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
  /** Controls the app itself, for what cannot be done by taps, and to wait until the state has been written. */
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
