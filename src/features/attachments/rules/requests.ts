import { isServerId } from '@/features/missions/rules/ids';
import { downloadSingleFile, updateAttachmentDetails, updateStoredAttachmentDetails } from '../actions';
import { AttachmentDetailsStatus, type StoredAttachment } from '../types';
import { missionIdOf, placeOf } from './owners';

/** The action that downloads a file, in a list that is empty if the server does not have the file. */
export const toDownload = (record: StoredAttachment) => {
  const place = placeOf(record);
  return place && record.id !== null ? [downloadSingleFile(place.missionId, record.id, place.flightId)] : [];
};

/**
 * The action that renames a file. If the server does not have the file yet, only the name on the device changes, and
 * the upload sends it.
 */
export const toRename = (record: StoredAttachment, name: string) => {
  const { id, description, unsavedId } = record;
  const missionId = missionIdOf(record);
  return id !== null && isServerId(missionId)
    ? updateAttachmentDetails(missionId, id, description, name, AttachmentDetailsStatus.UPLOADING)
    : updateStoredAttachmentDetails(null, description, name, undefined, unsavedId ?? undefined);
};
