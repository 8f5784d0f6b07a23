import { AttachmentDetailsStatus, type AttachmentState, type StoredAttachment, StoredAttachmentStatus } from '../types';

const { UPLOADING, REQUIRES_UPLOADING, DOWNLOADING, REQUIRES_DOWNLOADING } = StoredAttachmentStatus;

const waitAgain = (attachment: StoredAttachment): StoredAttachment => {
  const record = attachment.downloading ? { ...attachment, downloading: false } : attachment;
  if (record.status === UPLOADING) return { ...record, status: REQUIRES_UPLOADING };
  return record.status === DOWNLOADING ? { ...record, status: REQUIRES_DOWNLOADING, progress: 0 } : record;
};

/** When the app starts, no transfer is running. Files and new names that were being sent when it ended wait again. */
export const clearInterruptedTransfers = (state: AttachmentState): Partial<AttachmentState> => ({
  attachmentList: state.attachmentList.map(waitAgain),
  authorityAttachmentList: state.authorityAttachmentList.map(waitAgain),
  attachmentDetailsList: state.attachmentDetailsList.map((details) =>
    details.status === AttachmentDetailsStatus.UPLOADING
      ? { ...details, status: AttachmentDetailsStatus.REQUIRES_UPDATE }
      : details,
  ),
});
