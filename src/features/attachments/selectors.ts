import { createSelector } from '@reduxjs/toolkit';
import { getAttachmentsState, type RootState } from '@/store/rootState';
import { AttachmentDetailsStatus, StoredAttachmentStatus } from './types';

export const getAttachmentList = (state: RootState) => getAttachmentsState(state).attachmentList;
export const getAllAuthorityAttachments = (state: RootState) => getAttachmentsState(state).authorityAttachmentList;

export const getAllPendingMissionAttachments = createSelector([getAttachmentList], (attachments) =>
  attachments.filter(
    ({ entityType, status }) => entityType === 'Mission' && status === StoredAttachmentStatus.REQUIRES_UPLOADING,
  ),
);

export const getAllPendingMissionDetailsAttachments = createSelector(
  [(state: RootState) => getAttachmentsState(state).attachmentDetailsList],
  (changes) => changes.filter(({ status }) => status === AttachmentDetailsStatus.REQUIRES_UPDATE),
);
