import { createAction } from '@reduxjs/toolkit';
import type { Requirement } from '@/features/documentation/types';
import type { MissionId } from '@/features/missions/types';
import type {
  AttachmentDetailsStatus,
  AttachmentPlace,
  AttachmentUploadReply,
  InitialisedAttachment,
  PickedFile,
  StoredAttachment,
} from './types';

export const loadAttachmentData = createAction('load_attachment_data', (type: string) => ({ payload: { type } }));

export const loadAttachmentDataSuccess = createAction('load_attachment_data_success');

export const loadAttachmentDataFailed = createAction('load_attachment_data_failed', (error: string) => ({
  payload: { error },
}));

// ---- Files made on the device

export const addAttachment = createAction('add_attachment', (initialisedAttachment: InitialisedAttachment) => ({
  payload: { initialisedAttachment },
}));

export const deleteAttachmentPhoto = createAction('delete_attachment_photo', (uri: string) => ({ payload: { uri } }));

/** Removes the files that this device has sent for these missions, and their records. */
export const removeSentAttachments = createAction('remove_sent_attachments', (missionIds: number[]) => ({
  payload: { missionIds },
}));

export const storeAttachment = createAction('store_attachment', (attachments: StoredAttachment[]) => ({
  payload: { attachments },
}));

export const onAttachImage = createAction('attach_image', (unsavedMissionId?: string) => ({
  payload: { unsavedMissionId },
}));

export const copyImageToAttachment = createAction(
  'copy_image_to_attachment',
  (path: string, type: string, name: string | null | undefined, missionId: MissionId | null, unsavedId?: string) => ({
    payload: { path, type, name, missionId, unsavedId },
  }),
);

export const onAttachFile = createAction('attach_file', (unsavedMissionId?: MissionId) => ({
  payload: { unsavedMissionId },
}));

export const copyFileToAttachment = createAction(
  'copy_file_to_attachment',
  (file: PickedFile, missionId: MissionId | null, unsavedMissionId?: MissionId) => ({
    payload: { file, missionId, unsavedMissionId },
  }),
);

// ---- Uploads

export const attachmentUploadSuccess = createAction(
  'attachment_upload_success',
  (uri: string, uploaded: AttachmentUploadReply, place?: AttachmentPlace) => ({ payload: { uri, uploaded, place } }),
);

export const attachmentUploadStarted = createAction('attachment_upload_started', (uri: string) => ({
  payload: { uri },
}));

export const attachmentUploadFailed = createAction('attachment_upload_failed', (uri: string) => ({ payload: { uri } }));

// ---- Viewing and downloads

export const viewAttachmentByPath = createAction(
  'view_document_by_path',
  (path: string, contentType: string, id: number | null, isAuthorityAttachment?: boolean) => ({
    payload: { path, contentType, id, isAuthorityAttachment },
  }),
);

export const viewDocument = createAction('view_document', (missionId: MissionId, attachmentId: number) => ({
  payload: { missionId, attachmentId },
}));

export const updateDocuments = createAction('show_document_list', (docList: { documents: StoredAttachment[] }) => ({
  payload: { docList },
}));

export const filterDocuments = createAction('filter_document_list', (docList: Pick<StoredAttachment, 'id'>[]) => ({
  payload: { docList },
}));

export const downloadSingleFile = createAction(
  'download_single_file',
  (missionId: MissionId, documentId: number, sortieId?: number) => ({ payload: { missionId, documentId, sortieId } }),
);

export const downloadFileProgress = createAction('download_file_progress', (id: number, progress: number) => ({
  payload: { id, progress },
}));

export const downloadFileFinished = createAction('download_file_finished', (id: number, path: string) => ({
  payload: { id, path },
}));

export const downloadFileError = createAction('download_file_error', (id: number, error: string) => ({
  payload: { id, error },
}));

export const resetAttachmentStatus = createAction(
  'reset_attachment_status',
  (attachmentId: number | null, isAuthorityAttachment?: boolean) => ({
    payload: { attachmentId, isAuthorityAttachment },
  }),
);

// ---- Attachments of authorities

export const downloadAuthorityAttachmentProgress = createAction(
  'download_authority_attachment_progress',
  (id: number, progress: number) => ({ payload: { id, progress } }),
);

export const downloadAuthorityAttachmentFinished = createAction(
  'download_authority_attachment_finished',
  (id: number, path: string) => ({ payload: { id, path } }),
);

export const downloadAuthorityAttachmentError = createAction(
  'download_authority_attachment_error',
  (id: number, error: string) => ({ payload: { id, error } }),
);

export const fetchAuthorityAttachment = createAction('fetch_authority_attachment', (missionId: MissionId) => ({
  payload: { missionId },
}));

export const updateAuthorityAttachment = createAction(
  'update_authority_attachment',
  (attachment: StoredAttachment) => ({ payload: { attachment } }),
);

export const storeAuthorityAttachment = createAction(
  'store_authority_attachment',
  (attachmentList: StoredAttachment[]) => ({ payload: { attachmentList } }),
);

export const viewAuthorityAttachment = createAction('view_authority_attachment', (attachmentId: number) => ({
  payload: { attachmentId },
}));

// ---- Names, descriptions and owners

export const setUpdateAttachmentDetailsStatus = createAction(
  'set_update_attachment_details_status',
  (attachmentId: number, status: AttachmentDetailsStatus) => ({ payload: { attachmentId, status } }),
);

export const updateAttachmentDetails = createAction(
  'update_attachment_details',
  (
    missionId: MissionId,
    attachmentId: number,
    description: string | null,
    name: string,
    status: AttachmentDetailsStatus,
  ) => ({ payload: { missionId, attachmentId, description, name, status } }),
);

/** `uploadTime` comes with a server reply only, `unsavedId` only for a file that has no server id yet. */
export const updateStoredAttachmentDetails = createAction(
  'update_stored_attachment_details',
  (attachmentId: number | null, description: string | null, name: string, uploadTime?: string, unsavedId?: string) => ({
    payload: { attachmentId, description, name, uploadTime, unsavedId },
  }),
);

export const updateStoredAttachmentName = createAction(
  'mission_planning_update_stored_attachment_name',
  (attachmentId: number | null, entityUnsavedId: string | null, name: string) => ({
    payload: { attachmentId, entityUnsavedId, name },
  }),
);

export const updateMissionIdToPendingAttachment = createAction(
  'update_mission_id_to_pending_attachment',
  (missionId: MissionId, missionAttachmentLinkId: string) => ({ payload: { missionId, missionAttachmentLinkId } }),
);

export const updateAttachmentToServerId = createAction(
  'update_attachment_to_server_id',
  (unsavedMissionId: string, serverId: number) => ({ payload: { unsavedMissionId, serverId } }),
);

// ---- Required attachments

export const showRequiredAttachment = createAction(
  'show_required_attachment',
  (requirement: Requirement, isForViewing = false) => ({ payload: { requirement, isForViewing } }),
);

export const AttachmentListActions = {
  LOAD_ATTACHMENT_DATA: loadAttachmentData.type,
  LOAD_ATTACHMENT_DATA_SUCCESS: loadAttachmentDataSuccess.type,
  LOAD_ATTACHMENT_DATA_FAILED: loadAttachmentDataFailed.type,
  ADD_ATTACHMENT: addAttachment.type,
  DELETE_ATTACHMENT_PHOTO: deleteAttachmentPhoto.type,
  STORE_ATTACHMENT: storeAttachment.type,
  ATTACHMENT_UPLOAD_SUCCESS: attachmentUploadSuccess.type,
  ATTACHMENT_UPLOAD_STARTED: attachmentUploadStarted.type,
  ATTACHMENT_UPLOAD_FAILED: attachmentUploadFailed.type,
  VIEW_DOCUMENT_BY_PATH: viewAttachmentByPath.type,
  VIEW_DOCUMENT: viewDocument.type,
  SHOW_DOCUMENT_LIST: updateDocuments.type,
  FILTER_DOCUMENT_LIST: filterDocuments.type,
  DOWNLOAD_SINGLE_FILE: downloadSingleFile.type,
  DOWNLOAD_FILE_PROGRESS: downloadFileProgress.type,
  DOWNLOAD_FILE_FINISHED: downloadFileFinished.type,
  DOWNLOAD_FILE_ERROR: downloadFileError.type,
  DOWNLOAD_AUTHORITY_ATTACHMENT_PROGRESS: downloadAuthorityAttachmentProgress.type,
  DOWNLOAD_AUTHORITY_ATTACHMENT_FINISHED: downloadAuthorityAttachmentFinished.type,
  DOWNLOAD_AUTHORITY_ATTACHMENT_ERROR: downloadAuthorityAttachmentError.type,
  ATTACH_IMAGE: onAttachImage.type,
  COPY_IMAGE_TO_ATTACHMENT: copyImageToAttachment.type,
  ATTACH_FILE: onAttachFile.type,
  COPY_FILE_TO_ATTACHMENT: copyFileToAttachment.type,
  SET_UPDATE_ATTACHMENT_DETAILS_STATUS: setUpdateAttachmentDetailsStatus.type,
  UPDATE_ATTACHMENT_DETAILS: updateAttachmentDetails.type,
  UPDATE_STORED_ATTACHMENT_DETAILS: updateStoredAttachmentDetails.type,
  UPDATE_MISSION_ID_TO_PENDING_ATTACHMENT: updateMissionIdToPendingAttachment.type,
  FETCH_AUTHORITY_ATTACHMENT: fetchAuthorityAttachment.type,
  UPDATE_AUTHORITY_ATTACHMENT: updateAuthorityAttachment.type,
  STORE_AUTHORITY_ATTACHMENT: storeAuthorityAttachment.type,
  VIEW_AUTHORITY_ATTACHMENT: viewAuthorityAttachment.type,
  MISSION_PLANNING_UPDATE_STORED_ATTACHMENT_NAME: updateStoredAttachmentName.type,
  RESET_ATTACHMENT_STATUS: resetAttachmentStatus.type,
  UPDATE_ATTACHMENT_TO_SERVER_ID: updateAttachmentToServerId.type,
} as const;

export const RequiredAttachmentActions = { SHOW_REQUIRED_ATTACHMENT: showRequiredAttachment.type } as const;
