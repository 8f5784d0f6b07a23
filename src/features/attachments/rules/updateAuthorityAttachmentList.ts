import type { StoredAttachment } from '../types';

const DECISIVE = ['name', 'description', 'downloading', 'attachmentVersionId'] as const;

/**
 * Adds a record or replaces the stored one. Without an important change the stored one stays, because it knows where
 * the file is on the device.
 */
export const updateAuthorityAttachmentList = (
  stored: StoredAttachment[],
  incoming: StoredAttachment,
): StoredAttachment[] => {
  const known = stored.find(({ id }) => id === incoming.id);
  if (!known) return [...stored, incoming];
  if (DECISIVE.every((field) => known[field] === incoming[field])) return stored;
  return stored.map((record) => (record === known ? incoming : record));
};
