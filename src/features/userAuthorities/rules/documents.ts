import { type StoredAttachment, StoredAttachmentStatus } from '@/features/attachments/types';
import type { UserAuthority } from '../types';

/**
 * Creates an attachment record for each document of the authorities. The documents themselves are not downloaded yet.
 */
export const documentsOf = (userAuthorities: UserAuthority[]): StoredAttachment[] =>
  userAuthorities.flatMap((userAuthority) =>
    (userAuthority.authorities ?? []).flatMap((authority) =>
      (authority.attachments ?? [])
        .filter((document) => document !== null)
        .map(({ id, attachmentVersionId, name, purpose, contentType, requirementId, uploadTime }) => ({
          id,
          attachmentVersionId,
          entityId: authority.id,
          entityType: 'UserAuthority',
          entityUnsavedId: null,
          name,
          description: String(userAuthority.id),
          purpose,
          contentType,
          requirementId,
          path: null,
          progress: 0,
          status: StoredAttachmentStatus.REQUIRES_DOWNLOADING,
          uploadTime,
          unsavedId: null,
        })),
    ),
  );
