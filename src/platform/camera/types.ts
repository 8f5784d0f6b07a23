import type { Ref } from 'react';

export const PHOTO_QUALITY = 0.7;

export type CameraHandle = {
  /**
   * Takes a picture and returns the path of an upright JPEG in the cache folder. One at a time, and only after
   * `onReady`.
   */
  takePicture(quality?: number): Promise<string>;
};

/** The live picture of the back camera, filling its parent. On a phone the permission must be held. */
export type CameraProps = {
  ref: Ref<CameraHandle>;
  onReady(): void;
  /**
   * Called when the camera cannot be used. `isRefused` is true in browsers only, which ask for the permission by
   * themselves.
   */
  onFailure(error: Error, isRefused: boolean): void;
};
