import { omit, uniqBy } from 'es-toolkit';
import { isServerId } from '@/features/missions/rules/ids';
import type { DisplayableMission } from '@/features/missions/types';
import { type Attachment, type InitialisedAttachment, type StoredAttachment, StoredAttachmentStatus } from '../types';

type Owner = Pick<StoredAttachment, 'entityType' | 'entityId' | 'missionId'>;

export const madeOnDevice = (given: InitialisedAttachment, path: string): StoredAttachment => ({
  ...omit(given, ['uri', 'startTime']),
  id: null,
  attachmentVersionId: null,
  path,
  progress: 100,
  status: StoredAttachmentStatus.REQUIRES_UPLOADING,
  uploadTime: null,
});

/**
 * Turns the server's records into stored ones, whose files still have to be downloaded. Leaves out records without a
 * valid id.
 */
export const fromServer = (listed: Attachment[] | null | undefined, owner: Owner): StoredAttachment[] =>
  (Array.isArray(listed) ? listed : [])
    .filter((attachment) => isServerId(attachment?.id))
    .map((attachment) => ({
      description: null,
      ...attachment,
      ...owner,
      entityUnsavedId: null,
      unsavedId: null,
      path: null,
      progress: 0,
      status: StoredAttachmentStatus.REQUIRES_DOWNLOADING,
    }));

/** The files of these missions and their flights that the device does not know yet. */
export const newRecordsOf = (missions: DisplayableMission[], stored: StoredAttachment[]) => {
  const known = new Set(stored.map(({ id }) => id));
  const ofMissions = missions.flatMap(({ id, attachments }) =>
    fromServer(attachments, { entityType: 'Mission', entityId: id }),
  );
  const ofFlights = missions.flatMap(({ id: missionId, flightAttachments }) =>
    Object.entries(flightAttachments ?? {}).flatMap(([flightId, attachments]) =>
      fromServer(attachments, { entityType: 'Sortie', entityId: Number(flightId), missionId }),
    ),
  );
  return uniqBy([...ofMissions, ...ofFlights], ({ id }) => id).filter(({ id }) => !known.has(id));
};

/**
 * The records of an authority's documents. A downloaded file stays on the device until the server has a new version of
 * it.
 */
export const authorityRecordsOf = (authorityId: number, listed: Attachment[], stored: StoredAttachment[]) =>
  fromServer(listed, { entityType: 'Authority', entityId: authorityId }).map((fetched): StoredAttachment => {
    const { path, progress, status, downloading } =
      stored.find(
        ({ id, attachmentVersionId }) => id === fetched.id && attachmentVersionId === fetched.attachmentVersionId,
      ) ?? fetched;
    return { ...fetched, description: String(authorityId), path, progress, status, downloading };
  });
