import { fork, takeEvery, takeLatest } from 'typed-redux-saga';
import { stopAttachmentLoading } from '@/features/asyncState/actions';
import { updateMissions, updateSingleMission } from '@/features/missions/actions/list';
import { onSiteAttachmentUploadCheck, uploadMissionDone } from '@/features/missions/actions/sync';
import { getCurrentRoute, navigate } from '@/navigation/service/navigation';
import { userWorker } from '@/store/sagas/userWorker';
import * as actions from '../actions';
import { doStoreAttachment } from './adding/doStoreAttachment';
import { doAttachFile, doAttachImage, doCopyFileToAttachment, doCopyImageToAttachment } from './adding/imports';
import { doFetchAuthorityAttachment } from './fetching/doFetchAuthorityAttachment';
import { doViewAuthorityAttachment } from './fetching/doViewAuthorityAttachment';
import { doDownload, doFilterDocuments, doUpdateLocalMissionAttachmentDetails } from './fetching/missionFiles';
import { doDownloadAndShowDocument, doShowAttachmentByPath } from './fetching/viewing';
import { doDeleteAttachmentPhoto, removeFilesOfDeletedMissions } from './removals';
import { doUpdateAttachmentDetails } from './sending/sendAttachmentDetails';
import { doOnSiteAttachmentUpload, doStartMissionAttachmentUpload } from './sending/uploadWaitingFiles';

export function* attachmentsRoot() {
  yield* takeEvery(actions.addAttachment, userWorker({ doStoreAttachment }));
  yield* takeEvery(actions.onAttachImage, userWorker({ doAttachImage }));
  yield* takeEvery(actions.copyImageToAttachment, userWorker({ doCopyImageToAttachment }));
  yield* takeEvery(actions.onAttachFile, userWorker({ doAttachFile }));
  yield* takeEvery(actions.copyFileToAttachment, userWorker({ doCopyFileToAttachment }));
  yield* takeEvery(actions.deleteAttachmentPhoto, userWorker({ doDeleteAttachmentPhoto }));
  yield* fork(removeFilesOfDeletedMissions);

  yield* takeEvery(uploadMissionDone, userWorker({ doStartMissionAttachmentUpload }));
  yield* takeEvery(onSiteAttachmentUploadCheck, userWorker({ doOnSiteAttachmentUpload }));
  yield* takeEvery(actions.updateAttachmentDetails, userWorker({ doUpdateAttachmentDetails }));

  yield* takeEvery([updateMissions, updateSingleMission], userWorker({ doUpdateLocalMissionAttachmentDetails }));
  yield* takeEvery(actions.downloadSingleFile, userWorker({ doDownload }));
  yield* takeEvery(actions.filterDocuments, userWorker({ doFilterDocuments }));
  yield* takeEvery(actions.viewAttachmentByPath, userWorker({ doShowAttachmentByPath }));
  yield* takeEvery(actions.viewDocument, userWorker({ doDownloadAndShowDocument }));
  yield* takeEvery(actions.viewAuthorityAttachment, userWorker({ doViewAuthorityAttachment }));
  yield* takeLatest(
    actions.fetchAuthorityAttachment,
    userWorker({ doFetchAuthorityAttachment }, { done: stopAttachmentLoading() }),
  );
}

export function* requiredAttachmentsRoot() {
  yield* takeEvery(actions.showRequiredAttachment, () => {
    if (getCurrentRoute()?.name !== 'requiredAttachment') navigate('requiredAttachment');
  });
}
