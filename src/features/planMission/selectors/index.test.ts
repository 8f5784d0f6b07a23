import {
  initialMissionListState,
  initialMissionSelectionState,
  type MissionListState,
} from '@/features/missions/types';
import { Permissions, Roles } from '@/features/organisations/types';
import type { RootState } from '@/store/rootState';
import { buildMission, buildOrganisation } from '@/testing/builders';
import {
  type Authority,
  initialPlanMissionState,
  type MissionPlanningDetails,
  type MissionWorkflow,
  type NewMissionDetails,
  type NewMissionLocation,
  type PlanMissionState,
} from '../types';
import * as selectors from '.';

const strict = { requiresApproval: true } as Authority;
const lenient = { requiresApproval: false } as Authority;
const workflows = [
  { id: 1, delegatedAuthority: strict },
  { id: 2, delegatedAuthority: lenient, additionalAuthorities: [lenient, strict] },
  { id: 3, delegatedAuthority: null },
] as MissionWorkflow[];
const [placeholder] = initialPlanMissionState.missionPlanningDetails;
const details = { ...placeholder, organisationId: 5, hasMissionWorkflows: true, missionWorkflows: workflows };

const stateWith = (
  list: Partial<MissionListState> = {},
  draft: Partial<NewMissionDetails> = {},
  plan: Partial<PlanMissionState> = {},
) => {
  const state: Partial<RootState> = {
    MissionListReducer: { ...initialMissionListState, orgSelected: 5, ...list },
    MissionSelectionReducer: { ...initialMissionSelectionState, currentMissionId: 9 },
    PlanMissionReducer: {
      ...initialPlanMissionState,
      missionPlanningDetails: [placeholder, details] as MissionPlanningDetails[],
      newMissionDetails: { ...initialPlanMissionState.newMissionDetails, ...draft },
      ...plan,
    },
  };
  return state as RootState;
};

test('without an organisation there are no planning details, and the empty lists stay the same', () => {
  const state = stateWith({ orgSelected: null }, {}, { newMissionLocation: {} as NewMissionLocation });
  expect(selectors.getCurrentPlanningDetails(state)).toBeNull();
  expect(selectors.getRegistersForSelectedOrg(state)).toBeNull();
  expect(selectors.getRpaRegisterFetchError(state)).toBe(false);
  expect(selectors.getAddMissionEligibility(state)).toBe(false);
  const lists = [
    selectors.getLocationFeatures,
    selectors.getCurrentPlanningMissionRoles,
    selectors.getCurrentPlanningMissionPersonnel,
    selectors.getRpaRegisterStatuses,
    selectors.getPersonnelRegisterStatuses,
    selectors.getPersonnelMissionRegisterStatuses,
  ];
  for (const select of lists) {
    expect(select(state)).toEqual([]);
    expect(select({ ...state })).toBe(select(state));
  }
});

test.each<[number | null, MissionListState['orgSelected'], number | null]>([
  [7, 5, 7],
  [0, 5, 0],
  [null, 5, 5],
  [null, 'INVALID', null],
])('a draft of organisation %s with %s selected is planned for %s', (organisationId, orgSelected, planned) => {
  expect(selectors.getPlanningOrgId(stateWith({ orgSelected }, { organisationId }))).toBe(planned);
});

test.each<[number | null, Authority[], boolean, boolean]>([
  [1, [], true, true],
  [2, [], true, true],
  [3, [lenient], false, false],
  [3, [strict], false, true],
  [null, [], false, false],
  [99, [strict], false, true],
])(
  'workflow %s and authorities of the mission: approval needed',
  (missionWorkflowVersionId, authorities, byWorkflow, byPlan) => {
    const missionList = [buildMission({ id: 9, additionalAuthorities: authorities })];
    const state = stateWith({ missionList }, { missionWorkflowVersionId });
    expect(selectors.getSelectedMissionWorkflowRequiresApprovalFlag(state)).toBe(byWorkflow);
    expect(selectors.getMissionPlanRequiresApproval(state)).toBe(byPlan);
  },
);

test('a pilot who may add missions can plan where there are workflows', () => {
  const eligible = (permissions: string[], roles: string[], plan?: Partial<PlanMissionState>) =>
    selectors.getAddMissionEligibility(
      stateWith({ organisationList: [buildOrganisation({ id: 5, permissions, roles })] }, {}, plan),
    );
  expect(eligible([Permissions.MISSION_ADD_OWN], [Roles.PILOT])).toBe(true);
  expect(eligible([Permissions.MISSION_VIEW], [Roles.PILOT])).toBe(false);
  expect(eligible([Permissions.MISSION_ADD], [Roles.PILOT_PLANNER])).toBe(false);
  const missionPlanningDetails = [{ ...details, hasMissionWorkflows: false } as MissionPlanningDetails];
  expect(eligible([Permissions.MISSION_ADD], [Roles.PILOT], { missionPlanningDetails })).toBe(false);
});
