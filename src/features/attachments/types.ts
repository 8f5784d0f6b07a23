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
  /** The id of the mission, flight or authority that owns the file. It is a text while the owner has no server id. */
  entityId: number | string | null;
  entityType: AttachmentEntityType;
  /** Links a file made on the device to its owner. After the upload only a flight's file keeps it. */
  entityUnsavedId: string | null;
  name: string;
  /** The description. For some files, it is the id of the planned mission or the authority that owns the file. */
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
  /** The name of the stored file, if it was made on this device; otherwise null. */
  unsavedId: string | null;
  /** The flight's mission, on a flight's attachments only. */
  missionId?: MissionId;
  error?: string;
  downloading?: boolean;
};

/** A new photo or an imported file, before it is copied to the attachment folder. */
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
  /** The time at which the photo's flight took off. */
  startTime?: string | null;
};

/** A file as the document picker gives it. */
export type PickedFile = {
  uri: string;
  type: string;
  name: string | null;
  path: string;
};

/** The server's reply to an upload. The bare status 204 contains no ids. */
export type AttachmentUploadReply =
  Pick<Attachment, 'id' | 'attachmentVersionId' | 'requirementId' | 'uploadTime'> | 204;

/**
 * The server's ids of the mission and the flight that a file belongs to. Without a flight, it belongs to the mission
 * itself.
 */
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
  /**
   * Whether the photos can only be viewed, because they were opened from the mission's documentation. Stored here,
   * because the screen is restored after a restart of the app.
   */
  isForViewing: boolean;
};

export const initialRequiredAttachmentState: RequiredAttachmentState = { requirement: null, isForViewing: false };
