import type { Geometry } from 'geojson';
import type { LocationFeature, Sprite } from '@/features/map/types';
import type { MissionId } from '@/features/missions/types';

export enum OperatingRequirement {
  NONE = 'NONE',
  ACKNOWLEDGE = 'ACKNOWLEDGE',
  BLOCK = 'BLOCK',
  /** Replaced with one of the others, depending on the area of the operation. */
  AUTOMATIC = 'AUTOMATIC',
}

export enum Audience {
  GENERAL = 'GENERAL',
  FLIGHT_OPERATIONS = 'FLIGHT_OPERATIONS',
}

export enum Importance {
  LOW = 'LOW',
  MEDIUM = 'MEDIUM',
  HIGH = 'HIGH',
}

export enum NoticeStatus {
  NEW = 'NEW',
  PENDING = 'PENDING',
  ACTIVE = 'ACTIVE',
  CANCELLED = 'CANCELLED',
}

/** The relevance of a notice for one mission. */
export enum NoticeRelevance {
  APPLICABLE = 'APPLICABLE',
  INFORMATIONAL = 'INFORMATIONAL',
  NOT_RELEVANT = 'NOT_RELEVANT',
  BLOCK = 'BLOCK',
}

export type NoticeAttachment = {
  id: number;
  attachmentVersionId: number;
  name: string;
  description: string | null;
  purpose: string | null;
  contentType: string;
  version: number;
  originalFileName: string;
  changes: string | null;
  uploadTime: string;
  requiresAcknowledgement: boolean;
  requirementId: number | null;
};

export type NoticeLink = { id: number; title: string; url: string };

export type HeightLimit = { height: number; units: string; datum: string };

export type NoticeType = {
  id: number;
  name: string;
  archived: boolean;
  description: string;
  icon: string;
  iconFamily: string;
  colour: string;
};

/** Geometry and properties may arrive as JSON text. */
export type NoticeDisplayFeature = {
  type: 'Feature';
  properties?: Record<string, unknown> | string | null;
  geometry?: Geometry | string | null;
};

export type NoticeDisplayLocation = {
  type: string;
  spriteList: Sprite[];
  featureCollection: { type: 'FeatureCollection'; features: NoticeDisplayFeature[] };
};

export type Notice = {
  id: number;
  subject: string;
  description: string;
  startTime: string | null;
  /** Null if the notice has no end. */
  endTime: string | null;
  requiresAcknowledgement: boolean;
  audience: Audience;
  pointOfContact: string | null;
  pointOfContactPhoneNumber: string | null;
  /** Null or empty if the notice applies everywhere. */
  location: LocationFeature[] | null;
  importance: Importance;
  status: NoticeStatus;
  attachmentList: NoticeAttachment[];
  linkList: NoticeLink[];
  /** Null: unlimited. */
  upperLimit: HeightLimit | null;
  /** Null: from the surface. */
  lowerLimit: HeightLimit | null;
  noticeType: NoticeType | null;
  currentUserAcknowledgementTime: string | null;
  operatingRequirement: OperatingRequirement;
  displayLocation: NoticeDisplayLocation | null;
};

export type NoticeCriteria = {
  organisationId: number;
  searchArea?: Geometry;
  time?: { start: string; end: string };
  includeNoLocation?: boolean;
};

export type NoticePage = { count: number; results: Notice[] };

export type ServerNoticeAcknowledgement = { personId: number; acknowledgementTime: string };

export type MissionNotice = {
  notice: Notice;
  status: NoticeRelevance;
  acknowledgementList: ServerNoticeAcknowledgement[];
};

/** The device's own record that a person acknowledged a notice for a mission. */
export type NoticeAcknowledgement = {
  orgId: number;
  missionId: MissionId;
  noticeId: number;
  personId: number;
  acknowledged: boolean;
  acknowledgementTime: string;
  forPlanMission: boolean;
};

/** The fields that the lists add to a notice. */
type LocalAcknowledgement = { noticeId: number; acknowledged: boolean; acknowledgementTime: string };

/** A notice for flight operations, with the organisation for which it was last fetched. */
export type Lotam = Notice & Partial<LocalAcknowledgement> & { _orgId: number };

/** `operatingRequirement` is never AUTOMATIC here. */
export type NoticeListEntry = Lotam &
  LocalAcknowledgement & {
    /** Only in the lists of missions. */
    acknowledgedOnServer?: boolean;
  };

export enum NoticeContainerTypes {
  airspace = 'airspace',
  mission = 'mission',
  organisation = 'organisation',
}

export type NoticeContainer = {
  type: NoticeContainerTypes;
  missionId?: MissionId;
  notices: NoticeListEntry[];
  updatedAt: string;
};

export type LotamStoreState = {
  notices: Record<number, Lotam>;
  lastFetchedAt: string | null;
};

export const initialLotamStoreState: LotamStoreState = { notices: {}, lastFetchedAt: null };
