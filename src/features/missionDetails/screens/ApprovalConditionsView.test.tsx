import { act, screen } from '@testing-library/react';
import { updateMissions } from '@/features/missions/actions/list';
import { getApprovalConditions, getApprovalConditionsAccepted } from '@/features/missions/selectors/currentResult';
import type { Approval } from '@/features/missions/types';
import { ApprovalStatus } from '@/features/planMission/types';
import { buildApproval, buildMission, buildPerson, DEVICE_ID, minute } from '@/testing/builders';
import { openMission, tap } from '@/testing/openMission';
import { MissionApprovalView } from '../components/approvals/MissionApprovalView';
import { ApprovalConditionsView } from './ApprovalConditionsView';

const open = async (fields: Partial<Approval> = {}) => {
  const approval = buildApproval(fields);
  const entry = {
    id: 71,
    approvalConditionsAccepted: false,
    isApprovalConditionsViewOnly: false,
    acceptApproval: { missionApprovalId: 71 },
  };
  const app = await openMission({ approvals: [approval], latestApproval: approval }, { approvalConditions: [entry] });
  const showConditions = (approvalId = 71) => app.show(<ApprovalConditionsView route={{ params: { approvalId } }} />);
  return { ...app, approval, showConditions };
};

test('conditions opened to be read cannot be accepted; opened from the steps afterwards, they can', async () => {
  const { show, showConditions, select, approval } = await open();
  show(<MissionApprovalView mission={buildMission()} approval={approval} />);
  tap('Approval Conditions');
  const reading = showConditions();
  screen.getByText('Stay clear of the road');
  expect(screen.queryByText('Accept')).toBeNull();
  reading.unmount();
  expect(select(getApprovalConditionsAccepted)).toBe(false);

  showConditions();
  tap('Accept');
  expect(select(getApprovalConditionsAccepted)).toBe(true);
  expect(select(getApprovalConditions)?.[0]?.acceptApproval.acceptTime).toMatch(/T\d\d:\d\d:\d\dZ$/);
  expect(screen.queryByText('Accept')).toBeNull();
});

test('conditions that the office changes while they are being read are not accepted unread', async () => {
  const { dispatch, select, showConditions, approval } = await open();
  showConditions();
  const changed = { ...approval, conditions: ['Stay below the wires'] };
  const mission = buildMission({ approvals: [changed], latestApproval: changed, modificationTime: minute(9) });
  act(() => void dispatch(updateMissions([mission], DEVICE_ID)));
  tap('Accept');
  expect(select(getApprovalConditionsAccepted)).toBe(false);
});

const accepted = { acceptedBy: buildPerson(), acceptTime: minute(1) };

test.each<[Partial<Approval>, string, boolean]>([
  [{ maximumHeight: 0, acceptedBy: buildPerson() }, '0 ft', true],
  [{ ...accepted, maximumHeight: null, status: ApprovalStatus.ACCEPTED }, 'Not specified', false],
  [accepted, '400 ft', true], // accepted before the office changed the conditions
])('%j reads "%s" and asks for acceptance: %s', async (fields, height, asks) => {
  (await open(fields)).showConditions();
  screen.getByText(`Max Permitted Height: ${height}`);
  expect(Boolean(screen.queryByText('Accept'))).toBe(asks);
});

const opened = () => screen.queryAllByRole('button', { expanded: true }).length;

test('conditions that have to be accepted are shown in full, others are collapsed', async () => {
  const { show, showConditions, approval } = await open({ conditions: ['One', 'Two'] });
  show(<MissionApprovalView mission={buildMission()} approval={approval} />);
  tap('Approval Conditions');
  const reading = showConditions();
  expect(opened()).toBe(0);
  reading.unmount();

  showConditions();
  expect(opened()).toBe(2);
});

test('the switch expands or collapses all conditions, a tap only one', async () => {
  (await open({ ...accepted, status: ApprovalStatus.ACCEPTED, conditions: ['One', 'Two'] })).showConditions();
  tap('Expand', 'One');
  expect(opened()).toBe(1);
  tap('One', 'Expand');
  expect(opened()).toBe(0);
});

test('an approval that is missing in the working copy is not found', async () => {
  (await open()).showConditions(72);
  screen.getByText(/^Approval not found/);
});
