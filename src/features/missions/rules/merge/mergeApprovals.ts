import { isEqual, pick } from 'es-toolkit';
import type { Approval, ApprovalCondition, DisplayableMission, MissionResult } from '../../types';
import { toApprovalConditions } from '../conversion';

/** Takes the server's approval conditions, but keeps acceptances that the server does not know yet. */
export const mergeApprovalConditions = (mission: DisplayableMission, local: MissionResult): ApprovalCondition[] =>
  toApprovalConditions(mission).map((served) => {
    const held = local.approvalConditions?.find(({ id }) => id === served.id);
    return held && !served.approvalConditionsAccepted ? held : served;
  });

const approvalsOf = (copy: DisplayableMission | MissionResult) => pick(copy, ['approvals', 'latestApproval']);

export const syncMissionResultApprovals = <R extends MissionResult>(mission: DisplayableMission, result: R): R =>
  isEqual(approvalsOf(mission), approvalsOf(result)) ? result : { ...result, ...approvalsOf(mission) };

/** The terms that the crew accepts. The conditions are a set, because the server keeps them in no order. */
export const termsOf = (approval: Approval | null | undefined) =>
  approval && { maximumHeight: approval.maximumHeight, conditions: new Set(approval.conditions) };

/** Drops acceptances of approvals that the office has changed since the crew read them, as they were `before`. */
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
