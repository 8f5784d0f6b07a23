import {
  type Approval,
  type ApprovalCondition,
  type DisplayableMission,
  MissionStatus,
} from '@/features/missions/types';
import { ApprovalStatus } from '@/features/planMission/types';
import type { RequiredDocumentationEntry } from '../types';

export type DocumentationGroup = RequiredDocumentationEntry & {
  groupName: string | null;
  isApproval: boolean;
  /** Whether the approval's conditions have been accepted. Its forms are disabled until then. */
  accepted?: boolean;
};

type Mission = Pick<DisplayableMission, 'status' | 'missionWorkflowVersion' | 'additionalAuthorities'>;

type Setting = {
  mission: Partial<Mission> | null | undefined;
  missionApprovals: Approval[];
  approvalConditions: ApprovalCondition[] | undefined;
  viewingMode: boolean;
};

/** The approvals under which a mission is flown. */
export const grantedApprovals = (approvals: Approval[] | null | undefined): Approval[] =>
  (approvals ?? []).filter(({ status }) => status === ApprovalStatus.APPROVED || status === ApprovalStatus.ACCEPTED);

const findAuthority = (mission: Setting['mission'], { authorityId }: Approval) => {
  const workflow = mission?.missionWorkflowVersion;
  if (workflow && workflow.delegatedAuthorityId === authorityId) return workflow.delegatedAuthority;
  const additional = [...(workflow?.additionalAuthorities ?? []), ...(mission?.additionalAuthorities ?? [])];
  return additional.find(({ id }) => id === authorityId);
};

export const toGroup = (entry: RequiredDocumentationEntry, setting: Setting): DocumentationGroup => {
  if (entry.entityType !== 'MissionApproval') return { ...entry, groupName: entry.name, isApproval: false };
  const { mission, missionApprovals, approvalConditions, viewingMode } = setting;
  const approval = missionApprovals.find(({ id }) => id === entry.id);
  const type = approval && findAuthority(mission, approval)?.authorityType;
  return {
    ...entry,
    groupName: type?.abbreviation || type?.name || entry.name,
    isApproval: true,
    accepted:
      viewingMode ||
      mission?.status === MissionStatus.DRAFT ||
      approval?.status === ApprovalStatus.ACCEPTED ||
      Boolean(approvalConditions?.find(({ id }) => id === entry.id)?.approvalConditionsAccepted),
  };
};

export const hasRows = ({ forms, attachments }: RequiredDocumentationEntry) => forms.length + attachments.length > 0;
