import type { ActionReducerMapBuilder } from '@reduxjs/toolkit';
import * as actions from '../actions';
import { type AttachmentState, type StoredAttachment, StoredAttachmentStatus } from '../types';

const { SYNCED, UPLOADING, REQUIRES_UPLOADING, DOWNLOADING, REQUIRES_DOWNLOADING } = StoredAttachmentStatus;

const atPath = (state: AttachmentState, uri: string) => state.attachmentList.filter(({ path }) => path === uri);

const change = (records: StoredAttachment[], id: number | null, fields: Partial<StoredAttachment>) => {
  for (const record of records) if (id !== null && record.id === id) Object.assign(record, fields);
};

const DOWNLOADS = [
  ['attachmentList', actions.downloadFileProgress, actions.downloadFileFinished, actions.downloadFileError],
  [
    'authorityAttachmentList',
    actions.downloadAuthorityAttachmentProgress,
    actions.downloadAuthorityAttachmentFinished,
    actions.downloadAuthorityAttachmentError,
  ],
] as const;

export const addTransferCases = (on: ActionReducerMapBuilder<AttachmentState>) => {
  on.addCase(actions.attachmentUploadStarted, (state, { payload }) => {
    for (const record of atPath(state, payload.uri)) record.status = UPLOADING;
  })
    .addCase(actions.attachmentUploadFailed, (state, { payload }) => {
      for (const record of atPath(state, payload.uri)) record.status = REQUIRES_UPLOADING;
    })
    .addCase(actions.attachmentUploadSuccess, (state, { payload: { uri, uploaded, place } }) => {
      const records = atPath(state, uri);
      for (const record of records) {
        record.status = SYNCED;
        if (place) {
          record.entityId = place.flightId ?? place.missionId;
          record.entityType = place.flightId ? 'Sortie' : 'Mission';
        }
        if (record.entityType !== 'Sortie') record.entityUnsavedId = null;
        if (uploaded === 204) continue;
        const { id, attachmentVersionId, requirementId, uploadTime } = uploaded;
        Object.assign(record, { id, attachmentVersionId, uploadTime });
        record.requirementId = requirementId ?? record.requirementId;
      }
      // If a refresh came before this reply, it has added the file a second time. Remove that record.
      if (records.length > 0 && uploaded !== 204)
        state.attachmentList = state.attachmentList.filter(({ id, path }) => id !== uploaded.id || path === uri);
    })
    .addCase(actions.resetAttachmentStatus, (state, { payload }) => {
      const records = payload.isAuthorityAttachment ? state.authorityAttachmentList : state.attachmentList;
      change(records, payload.attachmentId, { status: REQUIRES_DOWNLOADING, path: null });
    });

  for (const [list, progressed, finished, failed] of DOWNLOADS)
    on.addCase(progressed, (state, { payload: { id, progress } }) =>
      change(state[list], id, { status: DOWNLOADING, progress, error: '' }),
    )
      .addCase(finished, (state, { payload: { id, path } }) =>
        change(state[list], id, { status: SYNCED, path, progress: 100, error: '' }),
      )
      .addCase(failed, (state, { payload: { id, error } }) =>
        change(state[list], id, { status: REQUIRES_DOWNLOADING, path: null, progress: 0, error }),
      );
};
