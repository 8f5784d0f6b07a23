import { isString } from 'es-toolkit';
import { BASE_URL } from '@/core/config';
import { isServerRegisteredId } from '@/core/ids';
import type {
  Attachment,
  AttachmentDetails,
  AttachmentPlace,
  AttachmentUploadReply,
  StoredAttachment,
} from '@/features/attachments/types';
import { uploadFile } from './fileTransfers';
import type { RequestHeaders } from './headers';
import { isRecordList, isRecordWith } from './replies';
import { send, sendList } from './send';

const attachmentsAt = ({ missionId, flightId }: AttachmentPlace) =>
  `${BASE_URL}/mobileapi/user/missions/${missionId}${flightId ? `/flights/${flightId}` : ''}/attachments`;

export const uploadUrlOf = (place: AttachmentPlace, { name, requirementId, purpose }: StoredAttachment) =>
  [
    `${attachmentsAt(place)}?name=${encodeURIComponent(name)}`,
    requirementId && `requirementId=${requirementId}`,
    purpose && `purpose=${encodeURIComponent(purpose)}`,
  ]
    .filter(Boolean)
    .join('&');

export const downloadUrlOf = (place: AttachmentPlace, attachmentId: number) =>
  `${attachmentsAt(place)}/${attachmentId}`;

const authorityAttachmentsAt = (authorityId: number, organisationId: number, rest = '') =>
  `${BASE_URL}/mobileapi/organisationAuthorities/${authorityId}/attachments${rest}?managingOrganisationId=${encodeURIComponent(organisationId)}`;

export const authorityDownloadUrlOf = (authorityId: number, organisationId: number, attachmentId: number) =>
  authorityAttachmentsAt(authorityId, organisationId, `/${attachmentId}`);

export const userAuthorityDownloadUrlOf = ({ entityId, id }: StoredAttachment) =>
  `${BASE_URL}/mobileapi/user/authorities/${entityId}/attachments/${id}`;

export const uploadingAttachment = (path: string, url: string, contentType: string, headers: RequestHeaders) =>
  uploadFile<AttachmentUploadReply>({ url, path, contentType, headers }, isRecordWith({ id: isServerRegisteredId }));

export const updatingAttachmentDetails = (
  missionId: number,
  attachmentId: number,
  data: Pick<AttachmentDetails, 'description' | 'name'>,
  headers: RequestHeaders,
) =>
  send<Pick<Attachment, 'description' | 'name' | 'uploadTime'>>(
    'updatingAttachmentDetails',
    { method: 'PUT', url: `${downloadUrlOf({ missionId }, attachmentId)}/details`, data, headers },
    { isReply: isRecordWith({ name: isString }) },
  );

export const getOrganisationAuthorityAttachmentsDetails = (
  authorityId: number,
  managingOrganisationId: number,
  headers: RequestHeaders,
) =>
  sendList<Attachment>(
    'getOrganisationAuthorityAttachmentsDetails',
    { url: authorityAttachmentsAt(authorityId, managingOrganisationId), headers },
    { isReply: isRecordList, isBackground: true },
  );
