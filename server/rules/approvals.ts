import { Refusal } from '../context';
import { authorityVersionOf } from '../demo/paperwork';
import type { Approval, ApprovalStatus, Authority, Person } from '../types';
import { type MissionRecord, newId, type World } from '../world';
import { mergeAnswers } from './answers';
import { authoritiesOf } from './authorities';
import type { GivenResponse } from './commands';
import { now } from './time';

const OPEN: ApprovalStatus[] = ['DRAFT', 'PENDING', 'BEING_REVIEWED', 'APPROVED', 'ACCEPTED'];
const GRANTED: ApprovalStatus[] = ['APPROVED', 'ACCEPTED'];

/** The authorities without whose approval the mission may not fly. */
const approversOf = (mission: MissionRecord): Authority[] =>
  authoritiesOf(mission.missionWorkflowVersion, mission.additionalAuthorities).filter(
    ({ requiresApproval }) => requiresApproval,
  );

export const needsApproval = (mission: MissionRecord): boolean => approversOf(mission).length > 0;

export const openApproval = (mission: MissionRecord, authorityId: number): Approval | undefined =>
  mission.approvals.find((approval) => approval.authorityId === authorityId && OPEN.includes(approval.status));

export const latestApproval = ({ approvals }: MissionRecord): Approval | null =>
  approvals.findLast(({ status }) => status !== 'CANCELLED') ?? approvals.at(-1) ?? null;

/** Copies the answers of an approval to the one that replaces it. */
const takeOver = (mission: MissionRecord, from: Approval, to: Approval): void => {
  for (const [step, answers] of Object.entries(mission.kept.answers)) {
    const taken = answers
      .filter((one) => one.requiringEntityType === 'MissionApproval' && one.requiringEntityId === from.id)
      .map((one) => ({ ...one, requiringEntityId: to.id }));
    mission.kept.answers[step] = [...answers, ...taken];
  }
};

export const requestApprovals = (world: World, mission: MissionRecord): void => {
  for (const { id: authorityId } of approversOf(mission)) {
    if (openApproval(mission, authorityId)) continue;
    const last = mission.approvals.findLast((approval) => approval.authorityId === authorityId);
    const approval: Approval = {
      id: newId(world),
      authorityId,
      authorityWorkflowVersionId: authorityVersionOf(authorityId)?.id ?? 0,
      status: 'DRAFT',
      conditions: [],
      maximumHeight: null,
      messageFromApprover: null,
      requestedBy: null,
      approvedBy: null,
      acceptedBy: null,
      requestTime: null,
      resolutionTime: null,
      acceptTime: null,
    };
    mission.approvals.push(approval);
    if (last) takeOver(mission, last, approval);
  }
};

export const submitApproval = (
  mission: MissionRecord,
  approval: Approval,
  requestedBy: Person | null,
  answers: GivenResponse[],
): void => {
  if (approval.status !== 'DRAFT') throw new Refusal(409, 'This approval has already been submitted.');
  mission.kept.answers = mergeAnswers(mission.kept.answers, { 'pre-submit': answers });
  Object.assign(approval, { status: 'PENDING', requestTime: now(), requestedBy });
};

export const cancelApproval = (approval: Approval): void => {
  if (approval.status !== 'DRAFT' && approval.status !== 'PENDING' && approval.status !== 'CANCELLED')
    throw new Refusal(409, 'This approval can no longer be cancelled.');
  approval.status = 'CANCELLED';
};

export const cancelOpenRequests = ({ approvals }: MissionRecord): void => {
  for (const approval of approvals)
    if (approval.status === 'DRAFT' || approval.status === 'PENDING') approval.status = 'CANCELLED';
};

/** Whether every authority has agreed and nothing is left to decide. */
export const allGranted = (mission: MissionRecord): boolean =>
  needsApproval(mission) &&
  approversOf(mission).every(({ id }) => {
    const status = openApproval(mission, id)?.status;
    return status !== undefined && GRANTED.includes(status);
  });
