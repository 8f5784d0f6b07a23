import { call, select } from 'typed-redux-saga';
import { logException } from '@/core/logging';
import { noteSession } from '@/core/tokens';
import { getNetworkConnected } from '@/features/device/selectors';
import type { onSiteAttachmentUploadCheck, uploadMissionDone } from '@/features/missions/actions/sync';
import { getPresentMissionId } from '@/features/missions/selectors/results';
import type { MissionId } from '@/features/missions/types';
import { isUnsentFile } from '../../rules/isUnsentFile';
import { missionIdOf } from '../../rules/owners';
import { getAttachmentList } from '../../selectors';
import { uploadSingleAttachment } from './uploadSingleAttachment';

/**
 * Uploads the waiting files of one mission or of all, one after the other: first those of missions, then those of
 * flights.
 */
export function* uploadWaitingFiles(missionId?: MissionId, session = noteSession()) {
  const wanted = yield* select(getPresentMissionId, missionId);
  const waiting = (yield* select(getAttachmentList)).filter(
    (record) => isUnsentFile(record) && (wanted === undefined || missionIdOf(record) === wanted),
  );
  for (const owner of ['Mission', 'Sortie'])
    for (const { entityType, path } of waiting)
      if (entityType === owner && path && (yield* select(getNetworkConnected)))
        yield* call(uploadSingleAttachment, path, session);
}

function* uploadMissionOrSortieAttachment(missionId?: MissionId) {
  try {
    yield* call(uploadWaitingFiles, missionId);
  } catch (failure) {
    yield* call(logException, failure, `Uploading attachment to organisation / mission ${missionId} / sortie error`);
  }
}

export function* doStartMissionAttachmentUpload({ payload }: ReturnType<typeof uploadMissionDone>) {
  yield* call(uploadMissionOrSortieAttachment, payload.displayableMission.id);
}

export function* doOnSiteAttachmentUpload({ payload }: ReturnType<typeof onSiteAttachmentUploadCheck>) {
  yield* call(uploadMissionOrSortieAttachment, payload.missionId);
}
