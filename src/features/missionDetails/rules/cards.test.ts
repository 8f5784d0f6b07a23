import type { AirspaceAuthorisation } from '@/features/airspaceAuthorisation/types';
import type { StoredAttachment } from '@/features/attachments/types';
import type { Authority } from '@/features/planMission/types';
import { buildApproval, buildMission } from '@/testing/builders';
import { findFilesByDescription, getPrimaryAuthority, summariseAuthorities } from './authoritySummaries';
import { validatedPanels } from './panels';

const authorised = (status: string) => ({ airspaceAuthorisationList: [{ status } as AirspaceAuthorisation] });

test.each([
  [{}, undefined, ['Maintenance']],
  [{ latestApproval: buildApproval() }, [], ['Mission Approval']],
  [authorised('REJECTED'), ['maintenance'], ['Maintenance']],
  [authorised('PENDING'), ['notams'], ['Mission Approval']],
])('the cards that not every mission has: case %#', (mission, flags, expected) => {
  expect(validatedPanels(mission, flags).filter((title) => /Approval|Maintenance/.test(title))).toEqual(expected);
});

const authority = { id: 12, startDate: '2026-01-01', organisation: { name: 'Acme' }, authorityType: null } as Authority;
const files = [
  { id: 1, entityType: 'Authority', entityId: 12, description: '' },
  { id: 2, entityType: 'Authority', entityId: 13, description: '12abc' },
  { id: 3, entityType: 'UserAuthority', entityId: 12, description: null },
] as StoredAttachment[];

test("an authority gets its own files, never those of the user's authority with the same number", () => {
  const [summary] = summariseAuthorities(
    buildMission({ missionWorkflowVersion: null, additionalAuthorities: [authority] }),
    files,
  );
  expect(summary).toMatchObject({ isPrimary: false, identifierName: '', expiryDate: '', files: [{ id: 1 }] });
  expect(findFilesByDescription(files, 12)).toMatchObject([{ id: 2 }]);
});

test('missing details of an authority are left blank', () => {
  expect(getPrimaryAuthority(authority)).toBe("Acme's   \n(2026-01-01 - )");
});
