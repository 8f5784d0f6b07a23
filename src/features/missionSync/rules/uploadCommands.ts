import { pick } from 'es-toolkit';
import { Serviceability, type ServiceabilitySignoff } from '@/features/maintenance/types';
import { getServiceabilitySignoffMobileCommand } from '@/features/missions/rules/flights/serviceabilitySignoff';
import { nowToTheSecond } from '@/features/missions/rules/instants';
import { hasMissionEnded } from '@/features/missions/rules/status';
import { type DisplayableMission, MissionOutcome, type MissionResult, MissionStatus } from '@/features/missions/types';
import { isLotamAcknowledgedOnServer } from '@/features/notices/rules/isLotamAcknowledgedOnServer';
import { ApprovalStatus } from '@/features/planMission/types';
import type { CompleteMissionCommand, PostingCopy, UpdateFlyingMissionCommand } from '../types';

const FLOWN = [
  'actualStartTime',
  'sorties',
  'formResponses',
  'unlistedPersonnel',
  'unlistedRpas',
  'unlistedBatterySets',
  'unlistedEquipment',
] as const;

/** The user's acknowledgements that the server lacks. The list also holds those of other crew members. */
const toNewAcknowledgements = (
  { noticeAcknowledgementList = [] }: PostingCopy,
  mission: DisplayableMission | undefined,
  userId: number | undefined,
) =>
  noticeAcknowledgementList.flatMap(({ id, noticeId = id, personId = userId, acknowledgementTime = '' }) =>
    noticeId === undefined ||
    personId !== userId ||
    isLotamAcknowledgedOnServer(mission?.missionNoticeList, noticeId, userId)
      ? []
      : [{ noticeId, acknowledgementTime }],
  );

/** `mission` is the server's record as the device knows it. */
export const toFlyingCommand = (
  copy: PostingCopy,
  mission: DisplayableMission | undefined,
  userId: number | undefined,
): UpdateFlyingMissionCommand => ({
  ...pick(copy, [...FLOWN, 'actualEndTime', 'status', 'approvalAcceptanceList']),
  noticeAcknowledgementList: toNewAcknowledgements(copy, mission, userId),
});

export const toCompletionCommand = (copy: PostingCopy): CompleteMissionCommand => ({
  ...pick(copy, [...FLOWN, 'outcome']),
  actualEndTime: copy.actualEndTime ?? nowToTheSecond(),
  message: '',
  serviceabilitySignoff: getServiceabilitySignoffMobileCommand(copy.serviceabilitySignoff ?? []),
});

const isNewDefect = ({ serviceability, signoffTime }: ServiceabilitySignoff) =>
  serviceability === Serviceability.UNSERVICEABLE && !signoffTime;

/**
 * Whether the mission is sent as a completion. Only completions carry sign-offs, so a mission that was aborted after a
 * defect is sent as one too, with the outcome INCOMPLETE.
 */
export const isSentAsCompletion = ({
  status,
  outcome,
  serviceabilitySignoff,
}: Pick<MissionResult, 'status' | 'outcome' | 'serviceabilitySignoff'>): boolean =>
  status === MissionStatus.COMPLETED ||
  (status === MissionStatus.CANCELLED &&
    outcome === MissionOutcome.INCOMPLETE &&
    Boolean(serviceabilitySignoff?.some(isNewDefect)));

/** Whether acceptances or acknowledgements have to be sent before the completion, which does not carry them. */
export const hasProgressToSend = (
  copy: PostingCopy,
  mission: DisplayableMission | undefined,
  userId: number | undefined,
): boolean => {
  if (!mission || !isSentAsCompletion(copy) || hasMissionEnded(mission.status)) return false;
  const accepted = copy.approvalAcceptanceList.map(({ missionApprovalId }) => missionApprovalId);
  return (
    mission.approvals.some(({ id, status }) => status === ApprovalStatus.APPROVED && accepted.includes(id)) ||
    toNewAcknowledgements(copy, mission, userId).length > 0
  );
};
