import { fork, takeEvery, takeLatest } from 'typed-redux-saga';
import { stopAttachmentLoading } from '@/features/asyncState/actions';
import { updateMissions } from '@/features/missions/actions/list';
import { onSiteAttachmentUploadCheck, uploadMissionDone } from '@/features/missions/actions/sync';
import { getCurrentRoute, navigate } from '@/navigation/service/navigation';
import { withLogoutRace } from '@/store/sagas/withLogoutRace';
import { worker } from '@/store/sagas/worker';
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

/** Nothing here outlives its user. */
const handler: typeof worker = (name, saga, options) => worker(name, withLogoutRace(saga), options);

export function* attachmentsRoot() {
  yield* takeEvery(actions.addAttachment, handler('doStoreAttachment', doStoreAttachment));
  yield* takeEvery(actions.onAttachImage, handler('doAttachImage', doAttachImage));
  yield* takeEvery(actions.copyImageToAttachment, handler('doCopyImageToAttachment', doCopyImageToAttachment));
  yield* takeEvery(actions.onAttachFile, handler('doAttachFile', doAttachFile));
  yield* takeEvery(actions.copyFileToAttachment, handler('doCopyFileToAttachment', doCopyFileToAttachment));
  yield* takeEvery(actions.deleteAttachmentPhoto, handler('doDeleteAttachmentPhoto', doDeleteAttachmentPhoto));
  yield* fork(removeFilesOfDeletedMissions);

  yield* takeEvery(uploadMissionDone, handler('doStartMissionAttachmentUpload', doStartMissionAttachmentUpload));
  yield* takeEvery(onSiteAttachmentUploadCheck, handler('doOnSiteAttachmentUpload', doOnSiteAttachmentUpload));
  yield* takeEvery(actions.updateAttachmentDetails, handler('doUpdateAttachmentDetails', doUpdateAttachmentDetails));

  yield* takeLatest(
    updateMissions,
    handler('doUpdateLocalMissionAttachmentDetails', doUpdateLocalMissionAttachmentDetails),
  );
  yield* takeEvery(actions.downloadSingleFile, handler('doDownload', doDownload));
  yield* takeEvery(actions.filterDocuments, handler('doFilterDocuments', doFilterDocuments));
  yield* takeEvery(actions.viewAttachmentByPath, handler('doShowAttachmentByPath', doShowAttachmentByPath));
  yield* takeEvery(actions.viewDocument, handler('doDownloadAndShowDocument', doDownloadAndShowDocument));
  yield* takeEvery(actions.viewAuthorityAttachment, handler('doViewAuthorityAttachment', doViewAuthorityAttachment));
  yield* takeLatest(
    actions.fetchAuthorityAttachment,
    handler('doFetchAuthorityAttachment', doFetchAuthorityAttachment, { done: stopAttachmentLoading() }),
  );
}

export function* requiredAttachmentsRoot() {
  yield* takeEvery(actions.showRequiredAttachment, () => {
    if (getCurrentRoute()?.name !== 'requiredAttachment') navigate('requiredAttachment');
  });
}
