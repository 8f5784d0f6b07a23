import { StoredAttachmentStatus } from '../types';

/** An attachment or a flight log that the server has not accepted yet. */
export const isUnsentFile = ({ status }: { status?: StoredAttachmentStatus }): boolean =>
  status === StoredAttachmentStatus.REQUIRES_UPLOADING || status === StoredAttachmentStatus.UPLOADING;
