import { appColors } from '@/core/palette';
import { EnforcementOutcome as Outcome, type RegisterStatusEntry, RegisterStatus as Status } from '../types';
import {
  getRegisterStatusAllowedToFly,
  getRegisterStatusCustomStyle,
  getRegisterStatusIcon,
  getRegisterStatusLabel,
  getWorkflowAuthorityIds,
  getWorstEnforcementOutcome,
  getWorstMissionRegisterStatus,
  getWorstRegisterStatus,
} from './registerStatuses';

const { requiredTextColor, gray4, confirmGreen, exclamationYellow } = appColors;

const plain = (entityId: number, registerStatus: Status, enforcementOutcome?: Outcome): RegisterStatusEntry => ({
  entityId,
  registerStatus,
  enforcementOutcome,
});
const grouped = (entityId: number, ...groups: [Status, Outcome?, number[]?][]): RegisterStatusEntry => ({
  entityId,
  registerStatusGroupList: groups.map(([registerStatus, enforcementOutcome, rpaIdList = []]) => ({
    registerStatus,
    enforcementOutcome,
    rpaIdList,
  })),
});

const registers = [
  plain(1, Status.ACTIVE, Outcome.PASS),
  plain(2, Status.SUSPENDED, Outcome.BLOCK),
  plain(3, Status.REGISTER_DISABLED, Outcome.BLOCK),
  plain(5, 'NEWER' as Status, 'NEWER' as Outcome),
  grouped(
    4,
    [Status.ACTIVE, Outcome.ADVISE, [7]],
    [Status.EXPIRED, undefined, [8]],
    [Status.REGISTER_DISABLED, Outcome.BLOCK],
  ),
];

test.each<[number[], Status | null, Outcome | null]>([
  [[1], Status.ACTIVE, Outcome.PASS],
  [[1, 2], Status.SUSPENDED, Outcome.BLOCK],
  [[5, 2], Status.SUSPENDED, Outcome.BLOCK],
  [[3], null, null],
  [[3, 4, 1], Status.EXPIRED, Outcome.ADVISE],
  [[9], null, null],
  [[], null, null],
])('the worst of %j is %s, %s', (ids, status, outcome) => {
  expect(getWorstRegisterStatus(ids, registers)).toBe(status);
  expect(getWorstEnforcementOutcome(ids, registers)).toBe(outcome);
  expect(getWorstRegisterStatus(ids, undefined)).toBeNull();
});

test('the worst for one RPA of the mission', () => {
  expect(getWorstMissionRegisterStatus([1, 2, 4], registers)).toBe(Status.EXPIRED);
  expect(getWorstMissionRegisterStatus([4], registers, 7)).toBe(Status.ACTIVE);
  expect(getWorstMissionRegisterStatus([4], registers, 9)).toBeNull();
});

const online = { isConnected: true };
test.each<[string, Parameters<typeof getRegisterStatusLabel>, string, string, string]>([
  ['a status', [Status.ACTIVE, online], 'Active', confirmGreen, 'plane-circle-check'],
  ['a disabled register', [Status.REGISTER_DISABLED, online], 'Register Disabled', gray4, 'plane-slash'],
  [
    'a blocked pilot',
    [grouped(1, [Status.ACTIVE, Outcome.BLOCK]), online],
    'Active',
    requiredTextColor,
    'plane-circle-check',
  ],
  [
    'a pilot with a disabled register',
    [grouped(1, [Status.REGISTER_DISABLED, Outcome.BLOCK]), online],
    'Not Applicable',
    gray4,
    'plane-circle-exclamation',
  ],
  ['nothing', [null, online], 'Not Applicable', gray4, 'plane-circle-exclamation'],
  [
    'a failed fetch',
    [Status.ACTIVE, { isConnected: true, hasFetchError: true }],
    'Error',
    exclamationYellow,
    'triangle-exclamation',
  ],
  ['no connection', [Status.ACTIVE, { isConnected: false, hasFetchError: true }], 'Offline', gray4, 'plane-slash'],
])('%s is shown as such', (_, input, label, fulfilledBackgroundColor, icon) => {
  expect(getRegisterStatusLabel(...input)).toBe(label);
  expect(getRegisterStatusIcon(...input)).toBe(icon);
  expect(getRegisterStatusCustomStyle(...input)).toEqual({ item: {}, colors: { fulfilledBackgroundColor }, icon });
});

test('only the outcome BLOCK forbids a flight', () => {
  const verdict = (outcome?: Outcome | null) => {
    const { value, info, visible } = getRegisterStatusAllowedToFly(outcome);
    return [value, info, visible];
  };
  expect(verdict(Outcome.BLOCK)).toEqual([false, 'Blocked', true]);
  expect(verdict(Outcome.ADVISE)).toEqual([true, 'Advise', true]);
  expect(verdict(Outcome.PASS)).toEqual([true, 'Pass', false]);
  expect(verdict(null)).toEqual([true, '', false]);
});

test('the authorities of a workflow, the first one first', () => {
  expect(getWorkflowAuthorityIds({ delegatedAuthorityId: 12 })).toEqual([12]);
  const additionalAuthorityIds = [5, null, 7] as number[];
  expect(getWorkflowAuthorityIds({ additionalAuthorityIds })).toEqual([5, 7]);
});
