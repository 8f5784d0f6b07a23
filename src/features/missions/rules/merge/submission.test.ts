import { ApprovalStatus } from '@/features/planMission/types';
import { buildApproval } from '@/testing/builders';
import { isClosedToEdits } from './submission';

const { PENDING, REJECTED } = ApprovalStatus;

test.each<[string, number, ApprovalStatus, boolean]>([
  ['as the user knows', 1, PENDING, false],
  ['and rejected', 1, REJECTED, false],
  ['once more since', 2, PENDING, true],
])('a plan that was submitted %s is closed to edits: %#', (_, id, status, isClosed) => {
  const known = { latestApproval: buildApproval({ id: 1, status: PENDING }) };
  expect(isClosedToEdits({ latestApproval: buildApproval({ id, status }) }, known)).toBe(isClosed);
});
