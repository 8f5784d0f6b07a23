import type { Requirement } from '@/features/documentation/types';
import type { MissionId } from '@/features/missions/types';

/** The server's record of a file. */
export type Attachment = {
  id: number;
  attachmentVersionId: number;
  name: string;
  description?: string | null;
  purpose: string | null;
  contentType: string;
  requirementId: number | null;
  uploadTime: string;
};

export enum StoredAttachmentStatus {
  SYNCED = 'SYNCED',
  UPLOADING = 'UPLOADING',
  DOWNLOADING = 'DOWNLOADING',
  REQUIRES_DOWNLOADING = 'REQUIRES_DOWNLOADING',
  REQUIRES_UPLOADING = 'REQUIRES_UPLOADING',
}

export enum AttachmentDetailsStatus {
  REQUIRES_UPDATE = 'requires_update',
  UPLOADING = 'uploading',
  SYNCED = 'synced',
}

export type AttachmentEntityType = 'Mission' | 'Sortie' | 'Authority' | 'UserAuthority';

/** A file that the app keeps, or knows of, for a mission, a flight or an authority. */
export type StoredAttachment = {
  /** Null until the server has the file. */
  id: number | null;
  attachmentVersionId: number | null;
  /** The owner's server id; a mission that is still being planned has a text. */
  entityId: number | string | null;
  entityType: AttachmentEntityType;
  /** Links a file made on the device to its owner. After the upload only a flight's file keeps it. */
  entityUnsavedId: string | null;
  name: string;
  /** The description, or a link to the planned mission or the authority that owns the file. */
  description: string | null;
  purpose: string | null;
  contentType: string;
  requirementId: number | null;
  /** Null while the file is not on the device. */
  path: string | null;
  /** Download percentage. */
  progress: number;
  status: StoredAttachmentStatus;
  uploadTime: string | null;
  /** Names the stored file; null for an authority's attachments. */
  unsavedId: string | null;
  /** The flight's mission, on a flight's attachments only. */
  missionId?: MissionId;
  error?: string;
  downloading?: boolean;
};

/** A file handed over by a camera screen, before it is in the attachment folder. */
export type InitialisedAttachment = Pick<
  StoredAttachment,
  | 'name'
  | 'description'
  | 'contentType'
  | 'purpose'
  | 'requirementId'
  | 'entityType'
  | 'entityId'
  | 'entityUnsavedId'
  | 'missionId'
> & {
  uri: string;
  unsavedId: string;
  /** When its flight took off. */
  startTime?: string | null;
};

/** A file as the document picker gives it. */
export type PickedFile = {
  uri: string;
  type: string;
  name: string | null;
  path: string;
};

/** What the server answers to an upload; a bare 204 tells no ids. */
export type AttachmentUploadReply =
  Pick<Attachment, 'id' | 'attachmentVersionId' | 'requirementId' | 'uploadTime'> | 204;

/** The server's ids of what a file hangs on; without a flight it is the mission's own. */
export type AttachmentPlace = { missionId: number; flightId?: number };

/** A new name or description that must reach the server. */
export type AttachmentDetails = {
  missionId: MissionId;
  attachmentId: number;
  description: string | null;
  name: string;
  status: AttachmentDetailsStatus;
};

export type AttachmentState = {
  /** Name of the list being loaded. */
  type: string | null;
  error: string | null;
  attachmentList: StoredAttachment[];
  attachmentDetailsList: AttachmentDetails[];
  authorityAttachmentList: StoredAttachment[];
};

export const initialAttachmentState: AttachmentState = {
  type: null,
  error: null,
  attachmentList: [],
  attachmentDetailsList: [],
  authorityAttachmentList: [],
};

export type RequiredAttachmentState = {
  requirement: Requirement | null;
  /** Opened from the mission's documentation. Kept here, as its screen outlives a restart and the mission's view does not. */
  isForViewing: boolean;
};

export const initialRequiredAttachmentState: RequiredAttachmentState = { requirement: null, isForViewing: false };
