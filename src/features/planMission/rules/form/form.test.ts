import type { Ruleset } from '@/features/airspace/types';
import { NoticeRelevance, OperatingRequirement } from '@/features/notices/types';
import { CoreRole } from '@/features/organisations/types';
import {
  ApprovalStatus,
  EnforcementOutcome,
  INITIAL_NEW_MISSION_DETAILS,
  INITIAL_NEW_MISSION_LOCATION,
  type MissionWorkflow,
  type NewMissionDetails,
  RegisterStatus,
} from '../../types';
import {
  DEFAULTED_FIELDS,
  findCheckedRulesetId,
  findOpenFields,
  getAirspaceCheckDefault,
  getWorkgroupDefault,
} from './defaults';
import { evaluateFlyGate, type GateFacts, type GateNotice } from './evaluateFlyGate';
import { getBackStep, getNotamSaveDisabledReason, getRemoval, isOverdue } from './footer';
import { toPreservedCopies } from './missingMission';
import { findMissingDetails, isDraftIncomplete } from './validation';

const { ACKNOWLEDGE, BLOCK, NONE } = OperatingRequirement;
const roles = [
  { id: 1, name: 'RPIC', coreRole: CoreRole.PILOT_IN_COMMAND },
  { id: 2, name: 'Pilot', coreRole: CoreRole.PILOT },
  { id: 3, name: 'Observer', coreRole: null },
];
const planning = { missionRoles: roles, hasMissionWorkflows: true };
const rpic = { personId: 7, missionRoleId: 1 };
const location = { ...INITIAL_NEW_MISSION_LOCATION, centralCoordinate: { longitude: 149.1, latitude: -35.3 } };
const plan = (given: Partial<NewMissionDetails> = {}): NewMissionDetails => ({
  ...INITIAL_NEW_MISSION_DETAILS,
  name: 'Dam',
  missionTypeId: 1,
  missionWorkflowVersionId: 201,
  craftIds: [41],
  missionCrew: [rpic],
  ...given,
});

describe('the gate', () => {
  const open: GateFacts = {
    draft: plan(),
    location,
    isSaving: false,
    isLocked: false,
    isWorkflowMatched: true,
    hasUnclearInput: false,
    notices: [],
    userId: 7,
    roles,
    pilotStatuses: [],
    awaitsAirspace: false,
    awaitsNotices: false,
    awaitsRegisters: false,
    awaitsDocumentation: false,
  };
  const notice = (given: Partial<GateNotice>) => ({
    notices: [{ id: 5, operatingRequirement: ACKNOWLEDGE, ...given }],
  });
  const member = (
    missionRoleId: number,
    enforcementOutcome: EnforcementOutcome,
    registerStatus = RegisterStatus.EXPIRED,
  ) => ({
    draft: plan({ missionCrew: [rpic, { personId: 22, missionRoleId }] }),
    pilotStatuses: [
      { entityId: 22, registerStatusGroupList: [{ registerStatus, enforcementOutcome, rpaIdList: [41] }] },
    ],
  });

  test.each<[string, Partial<GateFacts>, string[]]>([
    ['a whole plan', {}, []],
    ['a start under way', { isSaving: true }, ['saving']],
    [
      'an empty plan',
      { draft: INITIAL_NEW_MISSION_DETAILS, isWorkflowMatched: false, location: INITIAL_NEW_MISSION_LOCATION },
      ['noMissionType', 'noWorkflow', 'workflowNotMatched', 'noAircraft', 'noCrew', 'noName', 'locationInvalid'],
    ],
    ['an emptied RPA choice', { draft: plan({ craftIds: [null] }) }, ['noAircraft']],
    ['an open form', { documentation: { progress: 1, total: 2 } }, ['documentationIncomplete']],
    ['all forms done', { documentation: { progress: 2, total: 2 } }, []],
    ['a lock', { isLocked: true }, ['locked']],
    ['an unread notice', notice({}), ['noticesNotAcknowledged']],
    [
      "another person's acknowledgement",
      notice({ acknowledgementList: [{ personId: 8 }] }),
      ['noticesNotAcknowledged'],
    ],
    ["the user's on the server", notice({ acknowledgementList: [{ personId: 7 }] }), []],
    ["the user's on the device", notice({ acknowledged: true }), []],
    ['a blocking notice', notice({ operatingRequirement: BLOCK, acknowledged: true }), ['blockingNotices']],
    [
      'a notice that blocks this mission',
      notice({ operatingRequirement: NONE, missionNoticeStatus: NoticeRelevance.BLOCK }),
      ['blockingNotices'],
    ],
    ['a blocked pilot', member(2, EnforcementOutcome.BLOCK), ['registerBlocks']],
    ['a verdict that is on its way', { awaitsAirspace: true }, ['locationInvalid']],
    ['notices that are on their way', { awaitsNotices: true }, ['blockingNotices']],
    ['pilots whose statuses are on their way', { awaitsRegisters: true }, ['registerBlocks']],
    ['an advised pilot', member(2, EnforcementOutcome.ADVISE), []],
    ['a blocked observer', member(3, EnforcementOutcome.BLOCK), []],
    ['a disabled register', member(2, EnforcementOutcome.BLOCK, RegisterStatus.REGISTER_DISABLED), []],
  ])('%s', (_, facts, blocking) => {
    expect(evaluateFlyGate({ ...open, ...facts })).toMatchObject({ blocking, isDisabled: blocking.length > 0 });
  });
});

test.each<[Partial<NewMissionDetails>, boolean, string[], boolean]>([
  [{}, true, [], false],
  [{ name: 'Da' }, false, ['Mission name'], false],
  [{ craftIds: [null] }, false, [], true],
  [{ craftIds: [null] }, true, ['RPA'], true],
  [{ missionCrew: [{ personId: 7, missionRoleId: 2 }] }, false, [], true],
  [
    INITIAL_NEW_MISSION_DETAILS,
    true,
    ['Mission name', 'Operation type', 'Mission workflow', 'RPA', 'At least one Remote Pilot in Command'],
    true,
  ],
])('validation %#', (given, isStarting, missing, isIncomplete) => {
  expect(findMissingDetails(plan(given), planning, isStarting)).toEqual(missing);
  expect(isDraftIncomplete(plan(given), planning)).toBe(isIncomplete);
});

describe('defaults', () => {
  test.each([
    [DEFAULTED_FIELDS, ['maximumHeight']],
    [['missionTypeId', 'maximumHeight'] as const, ['missionWorkflowVersionId', 'maximumHeight']],
  ])('keeping %j they may write %j', (kept, written) => expect(findOpenFields(plan(), kept)).toEqual(written));

  test("a workgroup without a default uses the organisation's", () => {
    const ofOrg = { workflowId: 21, missionTypeId: 1, maximumHeight: 120 };
    expect(getWorkgroupDefault({ defaultMaximumHeight: 0 }, ofOrg)).toEqual(ofOrg);
    expect(getWorkgroupDefault({ defaultMaximumHeight: 90.5 }, ofOrg).maximumHeight).toBe(90);
  });

  test.each([
    [11, 21],
    [undefined, 25],
    [99, null],
  ])('a check under ruleset %s gives workflow %s', (rulesetId, workflowId) => {
    const workflows = [
      { workflowId: 21, delegatedAuthority: { authorityType: { ruleset: { id: 11 } } } },
      { workflowId: 25, delegatedAuthority: null },
    ] as MissionWorkflow[];
    expect(getAirspaceCheckDefault(workflows, rulesetId, 90)).toEqual({
      workflowId,
      missionTypeId: null,
      maximumHeight: 90,
    });
  });

  test.each([
    [{ jurisdiction: 'AUS', ruleset: 'EXCLUDED' }, 11],
    [{ jurisdiction: 'NZL', ruleset: 'EXCLUDED' }, undefined],
    [{ jurisdiction: 'AUS', ruleset: 'INCLUDED', record: { id: 13 } as Ruleset }, 13],
    [{}, undefined],
  ])('the check %j was made under ruleset %s', (check, rulesetId) => {
    const authorityType = { jurisdiction: { identifier: 'AUS' }, ruleset: { id: 11, identifier: 'EXCLUDED' } };
    const workflows = [{ delegatedAuthority: null }, { delegatedAuthority: { authorityType } }] as MissionWorkflow[];
    expect(findCheckedRulesetId(workflows, check)).toBe(rulesetId);
  });
});

test.each([
  [{}, 'save'],
  [{ hasPlanningDetails: false, isSaving: true }, 'leave'],
  [{ isSaving: true }, 'stay'],
  [{ status: ApprovalStatus.PENDING }, 'ask'],
  [{ status: ApprovalStatus.APPROVED, areEditsHeldBack: true }, 'ask'],
  [{ status: ApprovalStatus.PENDING, isLocked: true }, 'leave'],
  [{ status: ApprovalStatus.BEING_REVIEWED, isLocked: true }, 'leave'],
])('Back with %j: %s', (facts, step) =>
  expect(getBackStep({ hasPlanningDetails: true, isSaving: false, isLocked: false, ...facts })).toBe(step),
);

test.each([
  ['text id', null, 'delete'],
  [1004, { canDelete: true, canCancel: true }, 'delete'],
  [1004, { canCancel: true }, 'cancel'],
  [1004, null, null],
])('draft %s with %j is removed by: %s', (id, allowed, removal) => expect(getRemoval(id, allowed)).toBe(removal));

test('a plan is overdue only after its end', () => {
  const draft = { missionDate: '2026-03-01T10:00:00Z', missionEstimatedTime: 3600 };
  const end = Date.parse('2026-03-01T11:00:00Z');
  expect([isOverdue(draft, end), isOverdue(draft, end + 1000)]).toEqual([false, true]);
});

test.each([
  [{ isConnected: false, name: null }, /^Connect/],
  [{ status: ApprovalStatus.PENDING }, /no longer/],
  [{ name: null }, /^Name/],
])('no save for NOTAMs with %j', (facts, reason) =>
  expect(getNotamSaveDisabledReason({ isConnected: true, isLocked: false, name: 'Dam', ...facts })).toMatch(reason),
);

test('a plan whose mission has been removed from the server keeps its edits, but no ids of the old mission', () => {
  const { result } = toPreservedCopies('new', { draft: plan({ missionId: 1004, locationId: 9 }), location });
  expect(result).toMatchObject({
    id: 'new',
    dirty: true,
    draftDetails: { name: 'Dam', missionId: 'new', locationId: null },
    draftLocation: { dirty: true },
  });
});
