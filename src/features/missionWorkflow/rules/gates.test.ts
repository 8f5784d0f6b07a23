import type { DisplayableMission, MissionResult } from '@/features/missions/types';
import { type MissionNotice, NoticeRelevance, NoticeStatus, OperatingRequirement } from '@/features/notices/types';
import { ApprovalStatus } from '@/features/planMission/types';
import { buildApproval, buildPerson, minute } from '@/testing/builders';
import { buildNotice } from '@/testing/buildNotice';
import { findGates, hasClosedGate, preMissionProgress } from './gates';

const USER = 11;
const waiting = buildApproval({ id: 1 });
const accepted = buildApproval({
  id: 2,
  status: ApprovalStatus.ACCEPTED,
  acceptedBy: buildPerson(),
  acceptTime: minute(1),
});
const acceptedHere = (id: number) => ({
  approvalConditions: [
    {
      id,
      approvalConditionsAccepted: true,
      isApprovalConditionsViewOnly: false,
      acceptApproval: { missionApprovalId: id },
    },
  ],
});

const notice = (id: number, fields = {}, readBy: number[] = []): MissionNotice => ({
  notice: buildNotice({
    id,
    status: NoticeStatus.ACTIVE,
    operatingRequirement: OperatingRequirement.ACKNOWLEDGE,
    ...fields,
  }),
  status: NoticeRelevance.APPLICABLE,
  acknowledgementList: readBy.map((personId) => ({ personId, acknowledgementTime: minute(1) })),
});
const readHere = (noticeId: number, personId = USER) => ({
  noticeAcknowledgementList: [{ noticeId, personId, acknowledged: true }],
});
const authorised = (status: string) => ({ airspaceAuthorisationList: [{ status }] }) as Partial<DisplayableMission>;

test.each<[string, Partial<DisplayableMission>, Partial<MissionResult>, string]>([
  ['nothing', {}, {}, 'open 0/0'],
  ['a pending approval', { approvals: [buildApproval({ status: ApprovalStatus.PENDING })] }, {}, 'open 0/0'],
  ['an approval that waits beside an accepted one', { approvals: [accepted, waiting] }, {}, 'closed 0/1'],
  ['one accepted on the server, one here', { approvals: [accepted, waiting] }, acceptedHere(1), 'open 1/1'],
  ['the acceptance of another approval', { approvals: [waiting] }, acceptedHere(9), 'closed 0/1'],
  ['one of two notices read', { missionNoticeList: [notice(1), notice(2)] }, readHere(1), 'closed 0/1'],
  [
    'one read on the server, one here',
    { missionNoticeList: [notice(1), notice(2, {}, [USER])] },
    readHere(1),
    'open 0/0',
  ],
  ['a notice that others have read', { missionNoticeList: [notice(1, {}, [12])] }, readHere(1, 12), 'closed 0/1'],
  ['a cancelled notice', { missionNoticeList: [notice(1, { status: NoticeStatus.CANCELLED })] }, {}, 'open 0/0'],
  [
    'an approval beside a blocking notice',
    { approvals: [waiting], missionNoticeList: [notice(1, { operatingRequirement: OperatingRequirement.BLOCK })] },
    {},
    'closed 1/2',
  ],
  ['a rejected authorisation', authorised('REJECTED'), {}, 'open 0/0'],
  ['an authorisation', authorised('APPROVED'), {}, 'closed 0/1'],
  [
    'an acknowledged one',
    authorised('APPROVED'),
    { airspaceAuthorisationApproval: { airspaceAuthorisationAccepted: true } },
    'open 1/1',
  ],
])('the gates before flying with %s', (_, mission, result, expected) => {
  const gates = findGates(mission, result, USER);
  const { progress, total } = preMissionProgress(gates, { progress: 0, total: 0 });
  expect(`${hasClosedGate(gates) ? 'closed' : 'open'} ${progress}/${total}`).toBe(expected);
});
