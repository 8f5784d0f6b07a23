import { Audience, Importance, type Notice, NoticeStatus, OperatingRequirement } from '@/features/notices/types';
import { minute } from './builders';

/** A notice that is in force everywhere and has no end. */
export const buildNotice = (fields: Partial<Notice> = {}): Notice => ({
  id: 91,
  subject: 'Crane at the pier',
  description: 'Stay below 30 metres',
  startTime: minute(0),
  endTime: null,
  requiresAcknowledgement: true,
  audience: Audience.FLIGHT_OPERATIONS,
  pointOfContact: null,
  pointOfContactPhoneNumber: null,
  location: null,
  importance: Importance.MEDIUM,
  status: NoticeStatus.ACTIVE,
  attachmentList: [],
  linkList: [],
  upperLimit: null,
  lowerLimit: null,
  noticeType: null,
  currentUserAcknowledgementTime: null,
  operatingRequirement: OperatingRequirement.ACKNOWLEDGE,
  displayLocation: null,
  ...fields,
});
