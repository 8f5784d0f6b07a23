import type { FastifyRequest } from 'fastify';
import { demoFiles } from './demo/files';
import type { World } from './world';

export type StoredFile = { contentType: string; bytes: Buffer };

export const uploadIn = ({ body, headers }: FastifyRequest): StoredFile => ({
  contentType: headers['content-type'] ?? 'application/octet-stream',
  bytes: Buffer.isBuffer(body) ? body : Buffer.alloc(0),
});

export const storeFile = (world: World, attachmentId: number, { contentType, bytes }: StoredFile): void => {
  world.files[attachmentId] = { contentType, base64: bytes.toString('base64') };
};

export const fileOf = (world: World, attachmentId: number): StoredFile | undefined => {
  const stored = world.files[attachmentId];
  if (stored) return { contentType: stored.contentType, bytes: Buffer.from(stored.base64, 'base64') };
  const demo = demoFiles[attachmentId];
  return demo && { contentType: demo.contentType, bytes: demo.bytes() };
};
