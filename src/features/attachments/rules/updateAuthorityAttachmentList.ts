import type { StoredAttachment } from '../types';

const DECISIVE = ['name', 'description', 'downloading', 'attachmentVersionId'] as const;

/** A record that says nothing new leaves the stored one, which knows the file on the device, in its place. */
export const updateAuthorityAttachmentList = (
  stored: StoredAttachment[],
  incoming: StoredAttachment,
): StoredAttachment[] => {
  const known = stored.find(({ id }) => id === incoming.id);
  if (!known) return [...stored, incoming];
  if (DECISIVE.every((field) => known[field] === incoming[field])) return stored;
  return stored.map((record) => (record === known ? incoming : record));
};
