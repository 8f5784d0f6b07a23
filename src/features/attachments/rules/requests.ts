import { isServerId } from '@/features/missions/rules/ids';
import { downloadSingleFile, updateAttachmentDetails, updateStoredAttachmentDetails } from '../actions';
import { AttachmentDetailsStatus, type StoredAttachment } from '../types';
import { missionIdOf, placeOf } from './owners';

/** The action that fetches a file, for one that the server has. */
export const toDownload = (record: StoredAttachment) => {
  const place = placeOf(record);
  return place && record.id !== null ? [downloadSingleFile(place.missionId, record.id, place.flightId)] : [];
};

/** A file that the server does not know yet gets its new name on the device alone; its upload sees to the rest. */
export const toRename = (record: StoredAttachment, name: string) => {
  const { id, description, unsavedId } = record;
  const missionId = missionIdOf(record);
  return id !== null && isServerId(missionId)
    ? updateAttachmentDetails(missionId, id, description, name, AttachmentDetailsStatus.UPLOADING)
    : updateStoredAttachmentDetails(null, description, name, undefined, unsavedId ?? undefined);
};
