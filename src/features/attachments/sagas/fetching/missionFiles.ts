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

/** Whatever brings missions brings their files too: who takes one over need not take a photo again. */
export function* doUpdateLocalMissionAttachmentDetails({ payload }: Fetched) {
  const missions = 'mission' in payload ? [payload.mission] : payload.missionList;
  const records = newRecordsOf(missions, yield* select(getAttachmentList));
  if (records.length > 0) yield* put(storeAttachment(records));
}

export function* doDownload({ payload: { missionId, documentId, sortieId } }: ReturnType<typeof downloadSingleFile>) {
  const record = yield* select(getAttachmentById, missionId, documentId);
  // Two downloads would write into one file, and a failed one would take the file that is there.
  if (record?.status !== StoredAttachmentStatus.REQUIRES_DOWNLOADING || !isServerId(missionId)) return;
  const url = downloadUrlOf({ missionId, flightId: sortieId }, documentId);
  yield* call(download, { id: documentId, contentType: record.contentType, url });
}

/** Those whose file is gone are offered for a download again. */
export function* doFilterDocuments({ payload }: ReturnType<typeof filterDocuments>) {
  for (const { id } of payload.docList) {
    const path = (yield* select(getAttachmentStatusByAttachmentId, id))?.path;
    if (path && !(yield* call(files.exists, path))) yield* put(resetAttachmentStatus(id));
  }
}
