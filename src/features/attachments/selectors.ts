import { createSelector } from '@reduxjs/toolkit';
import { getAttachmentsState, type RootState } from '@/store/rootState';
import { isUnsentFile } from './rules/isUnsentFile';
import { AttachmentDetailsStatus, type AttachmentEntityType, StoredAttachmentStatus } from './types';

export const getAttachmentList = (state: RootState) => getAttachmentsState(state).attachmentList;
export const getAllAuthorityAttachments = (state: RootState) => getAttachmentsState(state).authorityAttachmentList;

const getAttachmentDetailsList = (state: RootState) => getAttachmentsState(state).attachmentDetailsList;

const pendingOf = (owner: AttachmentEntityType) =>
  createSelector([getAttachmentList], (attachments) =>
    attachments.filter(
      ({ entityType, status }) => entityType === owner && status === StoredAttachmentStatus.REQUIRES_UPLOADING,
    ),
  );

export const getAllPendingMissionAttachments = pendingOf('Mission');
export const getAllPendingFlightAttachments = pendingOf('Sortie');

export const getAllPendingMissionDetailsAttachments = createSelector([getAttachmentDetailsList], (changes) =>
  changes.filter(({ status }) => status === AttachmentDetailsStatus.REQUIRES_UPDATE),
);

/** A file or a new name, waiting or under way. */
export const getHasUnsentAttachments = createSelector(
  [getAttachmentList, getAttachmentDetailsList],
  (attachments, changes) =>
    attachments.some(isUnsentFile) || changes.some(({ status }) => status !== AttachmentDetailsStatus.SYNCED),
);
