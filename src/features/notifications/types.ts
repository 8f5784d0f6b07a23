import type { MissionId } from '@/features/missions/types';

export type ServerUserNotification = {
  id: number;
  subject: string;
  /** The request to the user. */
  action: string;
  /** The record that it is about, for instance "missions/1001". */
  reference: string;
  timestamp: string;
  read: boolean;
};

export type UserNotification = ServerUserNotification & {
  /** Marked read on the device, not yet on the server. */
  markAsReadOffline: boolean;
  /** The key of the entry in the displayed list. Later merges keep it. */
  localId: string;
  /** It is about a mission, so this app can act on it. */
  orvane: boolean;
  /** The organisation for which it was fetched. */
  organisationId?: number;
};

/** The local notification of a running mission. */
export type MissionNotification = {
  channelId: string;
  missionId: MissionId;
  missionName?: string;
  sortieNumber: number;
  startTime?: string;
  /** Empty when the mission has no reminder. */
  triggerId: string;
};

export type OperatorType = 'AU_RECREATIONAL' | 'AU_COMMERCIAL_EXCLUDED' | 'AU_REOC';

/** A notification that the server publishes for an airspace jurisdiction. */
export type ServerJurisdictionNotification = {
  title: string;
  body: string;
  url: string;
  operatorTypes?: OperatorType[];
};

/** Contains a flag for each of its operator types: whether the notification was read under that type. */
export type JurisdictionNotification = ServerJurisdictionNotification & { hashCode: number } & {
  [type in OperatorType]?: boolean;
};

/** The notifications of one jurisdiction. */
export type EnhancedNotification<N = JurisdictionNotification> = {
  jurisdictionCode: string;
  searchTime: string;
  notifications: N[];
};

/** The users who have closed a jurisdiction's disclaimer. */
export type DisclaimerEntry = {
  jurisdiction: string;
  userIds: number[];
};

export type NotificationsState = {
  enhancedNotifications: EnhancedNotification[];
  disclaimerList: DisclaimerEntry[];
  missionNotifications: MissionNotification[];
  fcmToken: string;
  userNotifications: UserNotification[];
  localAPNSToken: string;
  currentPage: number;
};

export const initialNotificationsState: NotificationsState = {
  enhancedNotifications: [],
  disclaimerList: [],
  missionNotifications: [],
  fcmToken: '',
  userNotifications: [],
  localAPNSToken: '',
  currentPage: 0,
};
