import { groupBy } from 'es-toolkit';
import get from 'es-toolkit/compat/get';
import { appColors } from '@/core/palette';
import { isComplete } from '@/features/documentation/rules/progress';
import type { Progress } from '@/features/documentation/types';
import { ApprovalStatus } from '@/features/planMission/types';
import { type DisplayableMission, MissionStatus } from '../types';

/** By calendar date in UTC. Missions whose date cannot be read share one key. */
export const missionListGroupedByDate = <M extends object>(missions: M[], path: string): Record<string, M[]> =>
  groupBy(missions, (mission) => {
    const date = new Date(get(mission, path) ?? '');
    return Number.isNaN(date.getTime()) ? 'Invalid date' : date.toISOString().slice(0, 10);
  });

/** @public */
export const getMissionApprovalStatus = ({ latestApproval }: Pick<DisplayableMission, 'latestApproval'>) =>
  latestApproval?.status;

const CARD_COLOURS: Partial<Record<MissionStatus, string>> = {
  [MissionStatus.READY_TO_FLY]: appColors.rtfColor,
  [MissionStatus.ACTIVATED]: appColors.rtfColor,
  [MissionStatus.PREPARED]: appColors.rtfColor,
  [MissionStatus.ON_SITE]: appColors.flyingColor,
  [MissionStatus.FLYING]: appColors.flyingColor,
  [MissionStatus.DONE_FLYING]: appColors.flyingColor,
  [MissionStatus.CANCELLED]: appColors.cancelledColor,
  [MissionStatus.COMPLETED]: appColors.completedColor,
  [MissionStatus.FINALISED]: appColors.finalisedColor,
};

const AWAITING_APPROVAL: (ApprovalStatus | undefined)[] = [
  ApprovalStatus.PENDING,
  ApprovalStatus.REJECTED,
  ApprovalStatus.BEING_REVIEWED,
  ApprovalStatus.REVISION_REQUIRED,
];

export const getMissionCardBackgroundColor = (
  status: MissionStatus | undefined,
  approvalStatus?: ApprovalStatus,
  isUnsupported?: boolean,
): string => {
  if (isUnsupported || !status) return appColors.unsupportedGrey;
  if (status === MissionStatus.DRAFT && AWAITING_APPROVAL.includes(approvalStatus)) return appColors.pendingDraftYellow;
  return CARD_COLOURS[status] ?? appColors.unsupportedGrey;
};

type StepDocumentation = {
  documentation?: { forms?: unknown[]; attachments?: unknown[] }[];
  calculatedProgress?: Progress;
};

/** Whether a workflow step has forms to fill or photos to take. */
export const missionStepDocumentationCheck = (step: StepDocumentation | null | undefined): boolean =>
  step?.documentation?.some(({ forms, attachments }) => Boolean(forms?.length || attachments?.length)) ?? false;

/** @public */
export const checkSpecificDocumentationRequired = (step: StepDocumentation | null | undefined): boolean =>
  Boolean(step?.calculatedProgress && !isComplete(step.calculatedProgress));
