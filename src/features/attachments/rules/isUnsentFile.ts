import { StoredAttachmentStatus } from '../types';

/** An attachment or a flight log that the server has not accepted yet. */
export const isUnsentFile = ({ status }: { status?: StoredAttachmentStatus }): boolean =>
  status === StoredAttachmentStatus.REQUIRES_UPLOADING || status === StoredAttachmentStatus.UPLOADING;

/** A photo or file that was added on this device and that the server has. Downloaded files do not count. */
export const isSentFromHere = ({ status, unsavedId }: { status?: StoredAttachmentStatus; unsavedId?: string | null }) =>
  Boolean(unsavedId) && !isUnsentFile({ status });
