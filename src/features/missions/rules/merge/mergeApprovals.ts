import { isEqual, pick } from 'es-toolkit';
import type { Approval, ApprovalCondition, DisplayableMission, MissionResult } from '../../types';
import { toApprovalConditions } from '../conversion';

/** The server's conditions. An acceptance that it does not know yet stays. */
export const mergeApprovalConditions = (mission: DisplayableMission, local: MissionResult): ApprovalCondition[] =>
  toApprovalConditions(mission).map((served) => {
    const held = local.approvalConditions?.find(({ id }) => id === served.id);
    return held && !served.approvalConditionsAccepted ? held : served;
  });

const approvalsOf = (copy: DisplayableMission | MissionResult) => pick(copy, ['approvals', 'latestApproval']);

export const syncMissionResultApprovals = <R extends MissionResult>(mission: DisplayableMission, result: R): R =>
  isEqual(approvalsOf(mission), approvalsOf(result)) ? result : { ...result, ...approvalsOf(mission) };

/** What an acceptance is for. The server has no order in the conditions. */
export const termsOf = (approval: Approval | null | undefined) =>
  approval && { maximumHeight: approval.maximumHeight, conditions: new Set(approval.conditions) };

/** An acceptance counts for what was read `before`, not for what the office has written into the approval since. */
export const withoutOutdatedAcceptances = <R extends MissionResult>(
  mission: DisplayableMission,
  result: R,
  before: MissionResult['approvals'],
): R => {
  const termsIn = (approvals: MissionResult['approvals'], id: number) =>
    termsOf(approvals?.find((entry) => entry.id === id));
  const isOutdated = ({ id }: ApprovalCondition) => {
    const [read, present] = [termsIn(before, id), termsIn(result.approvals, id)];
    return Boolean(read && !isEqual(read, present));
  };
  if (!result.approvalConditions?.some(isOutdated)) return result;
  const present = toApprovalConditions(mission);
  return {
    ...result,
    approvalConditions: result.approvalConditions.flatMap((entry) =>
      isOutdated(entry) ? present.filter(({ id }) => id === entry.id) : entry,
    ),
  };
};
