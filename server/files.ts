import { demoFiles } from './demo/files';
import type { World } from './world';

export type StoredFile = { contentType: string; bytes: Buffer };

export const storeFile = (world: World, attachmentId: number, { contentType, bytes }: StoredFile): void => {
  world.files[attachmentId] = { contentType, base64: bytes.toString('base64') };
};

export const fileOf = (world: World, attachmentId: number): StoredFile | undefined => {
  const stored = world.files[attachmentId];
  if (stored) return { contentType: stored.contentType, bytes: Buffer.from(stored.base64, 'base64') };
  const demo = demoFiles[attachmentId];
  return demo && { contentType: demo.contentType, bytes: demo.bytes() };
};
