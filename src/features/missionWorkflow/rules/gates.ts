import { grantedApprovals } from '@/features/documentation/rules/groups';
import type { Progress, StepDocumentation } from '@/features/documentation/types';
import { isAcceptedOnServer } from '@/features/missionDetails/rules/approvals';
import { getHasAirspaceAuthorisation } from '@/features/missions/rules/authorities';
import { missionStepDocumentationCheck } from '@/features/missions/rules/missionCards';
import type { Approval, DisplayableMission, MissionResult } from '@/features/missions/types';
import { forbidsFlying } from '@/features/notices/rules/entries';
import { isLotamAcknowledgedOnServer } from '@/features/notices/rules/isLotamAcknowledgedOnServer';
import { type Notice, NoticeRelevance, NoticeStatus, OperatingRequirement } from '@/features/notices/types';

type Maybe<T> = T | null | undefined;
type Mission = Maybe<
  Partial<Pick<DisplayableMission, 'approvals' | 'airspaceAuthorisationList' | 'missionNoticeList'>>
>;
type Result = Maybe<
  Pick<MissionResult, 'approvalConditions' | 'airspaceAuthorisationApproval' | 'noticeAcknowledgementList'>
>;

/** Everything but forms that the crew has to read or accept before it flies a mission. */
export type Gates = {
  isConditionsValid: boolean;
  isShowConditions: boolean;
  /** The id of the first approval whose conditions the crew has not accepted yet. */
  approvalToAccept?: number;
  hasAuthorisation: boolean;
  hasAuthorisationButNotAcknowledged: boolean;
  hasNotices: boolean;
  showNotices: boolean;
  /** The ids of the notices that forbid flying or wait to be acknowledged. The crew has to see them before it flies. */
  noticesToRead: number[];
};

const isConditionsAccepted = (approval: Approval, result: Result) =>
  isAcceptedOnServer(approval) ||
  (result?.approvalConditions ?? []).some((entry) => entry.id === approval.id && entry.approvalConditionsAccepted);

export const findGates = (mission: Mission, result: Result, userId: number | undefined): Gates => {
  const approvals = grantedApprovals(mission?.approvals);
  const unaccepted = approvals.find((approval) => !isConditionsAccepted(approval, result));
  const hasAuthorisation = getHasAirspaceAuthorisation(mission?.airspaceAuthorisationList);
  const notices = (mission?.missionNoticeList ?? []).filter(
    ({ status, notice }) => status !== NoticeRelevance.NOT_RELEVANT && notice?.status === NoticeStatus.ACTIVE,
  );
  const isAcknowledged = (noticeId: number) =>
    isLotamAcknowledgedOnServer(notices, noticeId, userId) ||
    (result?.noticeAcknowledgementList ?? []).some(
      (entry) => (entry.noticeId ?? entry.id) === noticeId && entry.personId === userId && entry.acknowledged,
    );
  const isUnread = ({ id, operatingRequirement }: Notice) =>
    operatingRequirement === OperatingRequirement.ACKNOWLEDGE && !isAcknowledged(id);
  return {
    isConditionsValid: approvals.length > 0,
    isShowConditions: Boolean(unaccepted),
    approvalToAccept: result?.approvalConditions?.find(({ id }) => id === unaccepted?.id)?.id,
    hasAuthorisation,
    hasAuthorisationButNotAcknowledged:
      hasAuthorisation && !result?.airspaceAuthorisationApproval?.airspaceAuthorisationAccepted,
    hasNotices: notices.length > 0,
    showNotices: notices.some(({ notice }) => isUnread(notice)),
    noticesToRead: notices.flatMap((entry) => (forbidsFlying(entry) || isUnread(entry.notice) ? entry.notice.id : [])),
  };
};

const countClosed = (gates: Gates) =>
  [gates.isShowConditions, gates.hasAuthorisationButNotAcknowledged, gates.showNotices].filter(Boolean).length;

export const hasClosedGate = (gates: Gates) => countClosed(gates) > 0;

export const isPendingBeforeFlying = (gates: Gates, preMission: Maybe<StepDocumentation>) =>
  missionStepDocumentationCheck(preMission) || hasClosedGate(gates) || gates.noticesToRead.length > 0;

/** The progress of the forms. Without forms, approvals, authorisation and notices count as one point each. */
export const preMissionProgress = (gates: Gates, forms: Progress): Progress => {
  const { isConditionsValid, hasAuthorisation, hasNotices, showNotices } = gates;
  if (forms.total > 0 || !(isConditionsValid || hasAuthorisation || showNotices)) return forms;
  const total = [isConditionsValid, hasAuthorisation, hasNotices].filter(Boolean).length;
  return { total, progress: total - countClosed(gates) };
};
