import { loadNewMissionDataFromAirspaceCheck } from '@/features/airspace/actions';
import { logoutUser } from '@/features/login/actions';
import { featuresToLocationFeatures } from '@/features/map/rules/locationFeatures';
import { LocationFeatureType, type MapFeature } from '@/features/map/types';
import { changeOrganisation, invalidOrganisation } from '@/features/missions/actions/list';
import type { MissionLocation, MissionResult } from '@/features/missions/types';
import { buildMission } from '@/testing/builders';
import * as draft from '../actions/draft';
import { getMissionPlanningDetailsSuccess, mergeMissionPlanningDetailsForOrgs } from '../actions/organisation';
import * as registers from '../actions/registers';
import { createNewMissionSuccess } from '../actions/saving';
import { initCircle } from '../rules/flightArea';
import {
  EnforcementOutcome,
  INITIAL_NEW_MISSION_LOCATION,
  initialPlanMissionState as initial,
  type MissionPlanningDetails,
  type PlanField,
  PlanMissionTitles,
  RegisterStatus,
} from '../types';
import { planMissionReducer as reduce } from './planMission';

type Action = Parameters<typeof reduce>[1];
const run = (...actions: Action[]) => actions.reduce(reduce, initial);
const area: MapFeature = {
  type: 'Feature',
  geometry: { type: 'Point', coordinates: [1, 1] },
  properties: { type: LocationFeatureType.FLIGHT_AREA, name: 'A' },
};
const here = { longitude: 1, latitude: 1 };

const editedPlan = [
  draft.updateTimezone('Pacific/Auckland'),
  draft.updateGeneralMissionDetails(PlanMissionTitles.TITLE_MISSION_NAME, 'Dam'),
  draft.updateGeneralMissionDetails(PlanMissionTitles.TITLE_PROJECT, 4),
  draft.updateMissionLocation(here, 60, [area]),
  draft.updateDraftJurisdiction('AU'),
  draft.setDefaultFlightAreaRadius(),
];

test.each<[string, Action, number | null, boolean]>([
  ['another organisation', changeOrganisation(5, 3), 5, true],
  ['no organisation', changeOrganisation(null, 3), 0, true],
  ['an invalid organisation', invalidOrganisation(7, 3), null, true],
  ['a cleared plan', draft.clearUpCurrentPlanningDetails(9), 9, false],
  ['a cleared plan of the same organisation', draft.clearUpCurrentPlanningDetails(9, true), 0, false],
  ['a mission that was created', createNewMissionSuccess(null, false), 0, false],
])('%s starts a fresh draft', (_, action, organisationId, missionStartedInOrvane) => {
  const before = run(...editedPlan);
  const after = reduce(before, action);
  expect(after).toEqual({
    ...initial,
    serverTimezone: 'Pacific/Auckland',
    missionStartedInOrvane,
    newMissionDetails: {
      ...initial.newMissionDetails,
      organisationId,
      timeZone: 'Pacific/Auckland',
      unsavedMissionId: expect.not.stringMatching(String(before.newMissionDetails.unsavedMissionId)),
      missionDate: expect.any(String),
      locationId: null,
      workgroupId: null,
    },
  });
});

test('clearing the RPAs leaves no empty entry, and a cleared area is marked to be sent', () => {
  const { newMissionDetails, newMissionLocation } = run(
    draft.updateGeneralMissionDetails(PlanMissionTitles.TITLE_RPA, null),
    draft.updateAdditionalRpas([]),
    draft.setMissionLocationByUserPosition(here),
  );
  expect(newMissionDetails.craftIds).toEqual([]);
  expect(newMissionLocation.dirty).toBe(true);
});

test('a fresh draft takes neither authorities nor acknowledgements from the previous mission', () => {
  const draftDetails = { ...initial.newMissionDetails, additionalAuthorityIds: [8], noticeAcknowledgementList: [] };
  const loaded = reduce(initial, draft.loadDraftData({ draftDetails } as unknown as MissionResult));
  expect(loaded.newMissionDetails.additionalAuthorityIds).toEqual([8]);
  const { newMissionDetails } = reduce(loaded, draft.clearUpCurrentPlanningDetails(1));
  expect(newMissionDetails.additionalAuthorityIds).toBeUndefined();
  expect(newMissionDetails.noticeAcknowledgementList).toBeUndefined();
});

test('the location of a finished plan keeps only its organisation', () => {
  const draftLocation = { organisationId: 3, name: 'Dam', dirty: true };
  const loaded = reduce(initial, draft.loadDraftData({ draftLocation } as unknown as MissionResult));
  const { newMissionLocation } = reduce(loaded, createNewMissionSuccess(null, false));
  expect(newMissionLocation).toEqual({ ...INITIAL_NEW_MISSION_LOCATION, organisationId: 3 });
  expect(INITIAL_NEW_MISSION_LOCATION.organisationId).toBeNull();
});

test('a stored draft gets initial values for missing fields', () => {
  const draftDetails = { name: 'Dam', crewNotes: null, notams: undefined };
  const stored = { draftDetails, ruleset: 'RX' } as unknown as MissionResult;
  const { newMissionDetails, newMissionLocation, ruleset } = reduce(run(...editedPlan), draft.loadDraftData(stored));
  expect(newMissionDetails).toEqual({ ...initial.newMissionDetails, name: 'Dam' });
  expect(newMissionLocation).toEqual(INITIAL_NEW_MISSION_LOCATION);
  expect(ruleset).toBe('RX');
});

test('a draft saved on the server keeps what was drawn and takes the rest', () => {
  const location = {
    name: 'Server',
    organisationId: 3,
    features: [],
    modificationTime: 'L',
  } as unknown as MissionLocation;
  const mission = buildMission({ id: 42, locationId: 6, location, modificationTime: 'M' });
  const saved = reduce(run(...editedPlan), createNewMissionSuccess(mission, true, true, true));
  expect(saved.newMissionDetails).toMatchObject({ name: 'Dam', missionId: 42, locationId: 6, unsavedMissionId: null });
  expect(saved.newMissionLocation).toMatchObject({ name: 'Server', organisationId: 3, dirty: false });
  expect(saved.newMissionLocation.features).toHaveLength(1);
  expect(saved.jurisdiction).toBe('AU');
});

test('an airspace check becomes a plan', () => {
  const check = {
    ruleset: 'RX',
    jurisdiction: 'AU',
    startTime: '2027-01-01T00:00:00Z',
    maximumHeight: 300,
    radius: 80,
  };
  const taken = loadNewMissionDataFromAirspaceCheck(check, 'Check', 'Asia/Tokyo', 1800, [area], here, 3);
  const state = reduce(run(...editedPlan), taken);
  expect(state).toMatchObject({ ruleset: 'RX', jurisdiction: 'AU', missionStartedInOrvane: false });
  expect(state.newMissionDetails).toMatchObject({
    organisationId: 3,
    name: 'Check',
    timeZone: 'Asia/Tokyo',
    missionDate: check.startTime,
    missionEstimatedTime: 1800,
    maximumHeight: 300,
  });
  expect(state.newMissionLocation).toMatchObject({ flightAreaRadius: 80, dirty: true, features: [{ name: 'A' }] });
});

test('a saved location and a drawn one replace each other', () => {
  const chosen = run(...editedPlan, draft.updateBackendExistingLocation('Depot', here, area, 12, undefined, []));
  expect(chosen.newMissionLocation).toEqual({
    ...INITIAL_NEW_MISSION_LOCATION,
    name: 'Depot',
    backendLocationCenter: here,
    backendLocation: area,
    derivedFromId: 12,
    dirty: true,
  });
  const { newMissionLocation } = reduce(chosen, draft.updateMissionLocation(here, 60, [area]));
  expect(newMissionLocation).toMatchObject({ backendLocation: null, backendLocationCenter: null, name: 'Depot' });
  expect(newMissionLocation.derivedFromId).toBeUndefined();
});

test.each([
  ['of another radius', 0, 900, 'Depot'],
  ['beside it that it reaches into', 0.002, 100, 'Depot'],
  ['elsewhere', 0.01, 100, 'Dam'],
])('a saved place gives its name to an area %s, or else the mission does', (_, away, radius, name) => {
  const circle = (longitude: number, metres: number) => [initCircle([longitude, 1], metres)];
  const saved = circle(1, 200);
  const choose = draft.updateBackendExistingLocation(
    'Depot',
    here,
    saved[0] ?? null,
    12,
    featuresToLocationFeatures(saved),
    saved,
  );
  const draw = draft.updateMissionLocation(here, radius, circle(1 + away, radius));
  expect(run(...editedPlan, choose, draw).newMissionLocation.name).toBe(name);
});

test('RPAs and crew', () => {
  const { TITLE_RPA, TITLE_RPIC } = PlanMissionTitles;
  const crafts = (...actions: Action[]) => run(...actions).newMissionDetails.craftIds;
  expect(crafts(draft.updateAdditionalRpas([2, 3]))).toEqual([null, 2, 3]);
  expect(crafts(draft.forceUpdateRpas([1, 2, 3]), draft.updateGeneralMissionDetails(TITLE_RPA, 3))).toEqual([3, 2]);

  const me = { personId: 1, missionRoleId: 10 };
  const others = [{ personId: 2, missionRoleId: 20 }];
  const crew = (...actions: Action[]) => run(...actions).newMissionDetails.missionCrew;
  const command = draft.updateGeneralMissionDetails(TITLE_RPIC, me);
  const select = draft.updateCrewMember(others, 1);
  expect(crew(command, select, draft.updateCrewMember([], 1))).toEqual([me]);
  expect(crew(draft.forceUpdateCrew([{ personId: 1, missionRoleId: 5 }, ...others]), command)).toEqual([me, ...others]);
  expect(crew(draft.forceUpdateCrew([{ personId: 3, missionRoleId: 5 }]), select)).toEqual(others);
});

test('without a time zone a plan with a ruleset keeps its own', () => {
  const auckland = draft.updateTimezone('Pacific/Auckland');
  const loaded = draft.loadDraftData({
    ruleset: 'RX',
    draftDetails: { timeZone: 'Asia/Tokyo' },
  } as unknown as MissionResult);
  const kept = run(auckland, loaded, draft.updateTimezone());
  expect([kept.newMissionDetails.timeZone, kept.serverTimezone]).toEqual(['Asia/Tokyo', 'Asia/Tokyo']);
  const device = run(auckland, draft.updateTimezone());
  expect(device.serverTimezone).toBe(initial.newMissionDetails.timeZone);
});

test('a time zone from an airspace check is an edit only if the crew has moved the plan', () => {
  const editsOf = (timeZone: string | undefined, ...moves: Action[]) => {
    const loaded = draft.loadDraftData({ draftDetails: { missionId: 42, timeZone } } as unknown as MissionResult);
    return run(loaded, ...moves, draft.updateTimezone('Pacific/Chatham')).editedFields;
  };
  const [place, move] = [here, { longitude: 2, latitude: 2 }].map((centre) =>
    draft.updateMissionLocation(centre, 60, []),
  );
  expect(editsOf(undefined)).toEqual([]);
  expect(editsOf('Asia/Tokyo')).toEqual([]);
  expect(editsOf('Asia/Tokyo', place as Action, move as Action)).toEqual(['location', 'timeZone']);
});

test("crew members edited in an earlier version of the app are kept beside the office's", () => {
  const [own, other] = [11, 12].map((personId) => [{ personId, missionRoleId: 1 }]);
  const renewed = (editedFields: PlanField[]) => {
    const open = {
      ...initial,
      editedFields,
      newMissionDetails: { ...initial.newMissionDetails, missionCrew: own ?? [] },
    };
    const served = { draftDetails: { ...initial.newMissionDetails, missionCrew: other } } as unknown as MissionResult;
    return reduce(open, draft.renewOpenPlan(served)).newMissionDetails.missionCrew;
  };
  expect([renewed(['missionCrew']), renewed([])]).toEqual([own, other]);
});

test("the office's new place leaves the time zone that the crew has chosen", () => {
  const at = (longitude: number, timeZone: string) => ({
    draftDetails: { missionId: 42, timeZone },
    draftLocation: { centralCoordinate: { longitude, latitude: 1 } },
  });
  const load = (longitude: number) => draft.loadDraftData(at(longitude, 'Asia/Tokyo') as unknown as MissionResult);
  const choose = draft.updateGeneralMissionDetails(PlanMissionTitles.TITLE_TIME_ZONE, 'UTC');
  const renew = draft.renewOpenPlan(at(2, 'Asia/Tokyo') as unknown as MissionResult);
  const { newMissionDetails, newMissionLocation } = run(load(1), choose, renew);
  expect([newMissionDetails.timeZone, newMissionLocation.centralCoordinate?.longitude]).toEqual(['UTC', 2]);
});

test('planning details are kept by organisation, equal ones as they are', () => {
  const details = (organisationId: number | null, hasMissionWorkflows = true) =>
    ({ ...initial.missionPlanningDetails[0], organisationId, hasMissionWorkflows }) as MissionPlanningDetails;
  const state = run(getMissionPlanningDetailsSuccess([details(1), details(2), details(null)]));
  expect(state.missionPlanningDetails).toEqual([details(1), details(2)]);
  expect(reduce(state, mergeMissionPlanningDetailsForOrgs([2], [details(2)]))).toBe(state);

  const next = reduce(state, mergeMissionPlanningDetailsForOrgs([2, 3], [details(3), details(2, false)]));
  expect(next.missionPlanningDetails).toEqual([details(1), details(2, false), details(3)]);
  expect(next.missionPlanningDetails[0]).toBe(state.missionPlanningDetails[0]);
  expect(run(getMissionPlanningDetailsSuccess([]))).toBe(initial);
});

test('a new verdict on the same pilots replaces the old one', () => {
  const reply = (enforcementOutcome: EnforcementOutcome) =>
    registers.updatePersonnelMissionRegisterStatuses(
      [
        {
          entityId: 1,
          registerStatusGroupList: [{ registerStatus: RegisterStatus.ACTIVE, enforcementOutcome, rpaIdList: [2] }],
        },
      ],
      3,
    );
  const passed = run(reply(EnforcementOutcome.PASS));
  expect(reduce(passed, reply(EnforcementOutcome.PASS))).toBe(passed);
  const blocked = reduce(passed, reply(EnforcementOutcome.BLOCK));
  expect(blocked.registers[0]?.personnelMissionRegisterStatuses).toMatchObject([
    { registerStatusGroupList: [{ enforcementOutcome: 'BLOCK' }] },
  ]);

  const failed = reduce(blocked, registers.setPersonnelMissionRegisterFetchError(3));
  expect(failed.registers[0]).toMatchObject({
    personnelMissionRegisterFetchError: true,
    personnelMissionRegisterStatuses: [{ entityId: 1 }],
  });
  expect(reduce(failed, registers.setPersonnelMissionRegisterFetchError(3))).toBe(failed);
  expect(reduce(failed, reply(EnforcementOutcome.BLOCK)).registers).toEqual(blocked.registers);

  const cleared = reduce(failed, registers.clearOrgRegisterStatuses(3));
  expect(cleared.registers).toMatchObject([{ managingOrganisationId: 3, personnelMissionRegisterStatuses: [] }]);
  expect(reduce(cleared, registers.clearOrgRegisterStatuses(4))).toBe(cleared);
  expect(reduce(cleared, logoutUser())).toBe(initial);
});
