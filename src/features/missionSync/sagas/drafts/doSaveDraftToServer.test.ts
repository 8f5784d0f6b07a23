import { ApprovalStatus } from '@/features/planMission/types';
import { buildApproval } from '@/testing/builders';
import { CREATE } from '@/testing/replay/planningServer';
import { DRAFT_ID, leave, startPlanning } from '@/testing/startPlanning';

test.each([
  [ApprovalStatus.DRAFT, ['PUT /9/cancel']],
  [ApprovalStatus.PENDING, []],
])('a new draft that needs no approval and comes back with one that is %s', async (status, cancels) => {
  const { act, server, routes, writes, results } = await startPlanning();
  const approval = buildApproval({ id: 9, status });
  server.on(CREATE, (call) => ({ ...routes[CREATE](call), approvals: [approval], latestApproval: approval }));
  await act(leave);
  expect(writes()).toEqual(['POST ', ...cancels]);
  expect(results()).toMatchObject([{ id: DRAFT_ID, dirty: false }]);
});
