import { call, put, select } from 'typed-redux-saga';
import { downloadUrlOf } from '@/api/attachments';
import type { updateMissions, updateSingleMission } from '@/features/missions/actions/list';
import { isServerId } from '@/features/missions/rules/ids';
import { files } from '@/platform/files';
import { type downloadSingleFile, type filterDocuments, resetAttachmentStatus, storeAttachment } from '../../actions';
import { newRecordsOf } from '../../rules/records';
import { getAttachmentById, getAttachmentList, getAttachmentStatusByAttachmentId } from '../../selectors';
import { StoredAttachmentStatus } from '../../types';
import { download } from './download';

type Fetched = ReturnType<typeof updateMissions> | ReturnType<typeof updateSingleMission>;

/**
 * Adds the files of missions that have been fetched. So a crew that takes over a mission does not have to take its
 * photos again.
 */
export function* doUpdateLocalMissionAttachmentDetails({ payload }: Fetched) {
  const missions = 'mission' in payload ? [payload.mission] : payload.missionList;
  const records = newRecordsOf(missions, yield* select(getAttachmentList));
  if (records.length > 0) yield* put(storeAttachment(records));
}

export function* doDownload({ payload: { missionId, documentId, sortieId } }: ReturnType<typeof downloadSingleFile>) {
  const record = yield* select(getAttachmentById, missionId, documentId);
  // Do not download a file that is already there or on its way. Two downloads would write to the same path, and if one
  // failed, it would delete the file.
  if (record?.status !== StoredAttachmentStatus.REQUIRES_DOWNLOADING || !isServerId(missionId)) return;
  const url = downloadUrlOf({ missionId, flightId: sortieId }, documentId);
  yield* call(download, { id: documentId, contentType: record.contentType, url });
}

/** Offers files for download again if they are missing on the device. */
export function* doFilterDocuments({ payload }: ReturnType<typeof filterDocuments>) {
  for (const { id } of payload.docList) {
    const path = (yield* select(getAttachmentStatusByAttachmentId, id))?.path;
    if (path && !(yield* call(files.exists, path))) yield* put(resetAttachmentStatus(id));
  }
}
