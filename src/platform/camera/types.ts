import type { Ref } from 'react';

export const PHOTO_QUALITY = 0.7;

export type CameraHandle = {
  /** An upright JPEG in the cache folder, by its path. One at a time, and only after `onReady`. */
  takePicture(quality?: number): Promise<string>;
};

/** The live picture of the back camera, filling its parent. On a phone the permission must be held. */
export type CameraProps = {
  ref: Ref<CameraHandle>;
  onReady(): void;
  /** There will be no picture. Only a browser asks for the permission by itself, and so tells of a refusal. */
  onFailure(error: Error, isRefused: boolean): void;
};
