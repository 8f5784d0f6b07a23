import { type NativeModule, requireOptionalNativeModule } from 'expo';
import type { DevicePosition } from '../../src/platform/position/types';

declare class DeviceLocation extends NativeModule<{ position(event: { id: number; found: DevicePosition }): void }> {
  hasGoogleServices: boolean;
  /** `maxAge` and intervals are in milliseconds, distances in metres. */
  getLastKnown(maxAge: number): Promise<DevicePosition | null>;
  /** Reports by the event `position` while the app is in front. */
  watch(id: number, interval: number, distance: number): Promise<void>;
  endWatch(id: number): Promise<void>;
  /**
   * Starts positions for a task of `expo-task-manager`, which gets `{ locations }`. `title` and `body` are shown in
   * Android's notice.
   */
  startTask(name: string, options: { interval: number; distance: number; title: string; body: string }): Promise<void>;
  stopTask(name: string): Promise<void>;
  hasTask(name: string): Promise<boolean>;
}

/** Null on iOS and in browsers. */
export const DeviceLocationModule = requireOptionalNativeModule<DeviceLocation>('DeviceLocationModule');
