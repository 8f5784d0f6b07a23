import { buildCraft, buildMission, buildPerson } from '@/testing/builders';
import { INITIAL_NEW_MISSION_LOCATION, type MissionWorkflow, type PersonnelMember } from '../../types';
import { timeZonePickerItems } from '../constants';
import { getLinkState, getLocationRow, isWithinAccuracy, type LocationFacts } from './location';
import { editDuration, getTimeZoneItems } from './planning';
import { getAdditionalCrewRow, getRpaRow, getRpicRow } from './resources';
import { getWorkflowRow } from './workflow';

const CANBERRA = { longitude: 149.1, latitude: -35.3 };

describe('the workflow row', () => {
  const workflows: MissionWorkflow[] = [
    { id: 1, workflowId: 10, workflowName: 'survey', expired: true, delegatedAuthority: null },
    { id: 2, workflowId: 20, workflowName: 'Training', expired: false, delegatedAuthority: null },
  ];
  const row = (versionId: number | null, centralCoordinate: typeof CANBERRA | null, isOpen = false) =>
    getWorkflowRow(workflows, versionId, { centralCoordinate, featureCollection: null }, isOpen);

  test.each([
    [null, CANBERRA, false, 'Workflow', 'Required'],
    [null, null, false, 'Workflow', 'No workflows for this jurisdiction'],
    [1, null, true, 'Workflow', 'Required'],
    [1, null, false, 'survey -Expired', 'Workflow'],
    [9, CANBERRA, false, 'N/A', 'Workflow'],
  ])('version %s at %j, open: %s', (versionId, centre, isOpen, title, subtitle) => {
    expect(row(versionId, centre, isOpen)).toMatchObject({ title, subtitle });
  });

  test('it lists by label, and nothing but "View All" without a drawn centre', () => {
    expect(row(null, CANBERRA).convertedList.map(({ id }) => id)).toEqual([1, 2, 0]);
    expect(row(null, null).convertedList.map(({ id }) => id)).toEqual([0]);
  });
});

describe('resources', () => {
  const aircrafts = [
    buildCraft({ id: 2, nickname: 'Bravo' }),
    buildCraft({ id: 1, nickname: 'Alpha' }),
    buildCraft({ id: 3, nickname: 'Dummy', isDummy: true }),
  ];

  test.each([
    [[null], false, 'RPA'],
    [[null, 2, 1], false, 'Bravo, and 1 other'],
    [[1, 2, 3], false, 'Alpha, and 2 others'],
    [[3], false, 'N/A'],
    [[3], true, 'Dummy'],
  ])('the RPAs %j, dummy mission: %s', (craftIds, isDummy, label) => {
    const details = { aircrafts, rpaTypeList: [], equipmentList: [] };
    expect(getRpaRow(details, { craftIds, isDummy, equipmentIds: [] }).label).toBe(label);
  });

  const member = (id: number, firstName: string, roles = ['PILOT']) =>
    ({ ...buildPerson({ id, firstName, lastName: 'Lee' }), roles }) as PersonnelMember;
  const people = {
    personnel: [member(1, 'Ada'), member(2, 'Ben', [])],
    missionRoles: [{ id: 7, name: 'Spotter', coreRole: null }],
  };
  const crew = (...ids: number[]) => ids.map((personId) => ({ personId, missionRoleId: 7 }));

  test('a user who is not listed, or has no roles, is no pilot in command', () => {
    expect([1, 2, 3].map((id) => getRpicRow(people, crew(1), id))).toEqual([
      { title: 'Ada Lee', subtitle: 'Spotter' },
      null,
      null,
    ]);
  });

  test('the additional crew leaves the user out', () => {
    const row = (...ids: number[]) => getAdditionalCrewRow(people, crew(...ids), 1);
    expect(row(1)).toMatchObject({ label: 'Additional Crew', isFulfilled: false });
    expect(row(1, 2, 3, 4)).toMatchObject({ label: 'Ben Lee', subLabel: 'Spotter', fulfilledInfo: '+2' });
    expect(row(9)).toMatchObject({ label: 'N/A', fulfilledInfo: undefined });
    expect(getAdditionalCrewRow({ ...people, personnel: [member(1, 'Ada')] }, [], 1)).toBeNull();
  });
});

describe('planning', () => {
  test.each([
    [2700, 'hour', 2, 9900],
    [3601, 'minute', 5, 3900],
    [0, 'minute', 75, 4500],
    [-60, 'hour', 1, 3600],
  ] as const)('%i s with the %s changed to %i', (seconds, part, value, stored) => {
    expect(editDuration(seconds, part, value)).toBe(stored);
  });

  test.each([
    ['AUS', 'Indian/Cocos', 2],
    [undefined, 'Indian/Cocos', 1],
    ['AUS', timeZonePickerItems[0]?.label, 1],
  ])('time zones with the ruleset %s and a checkpoint in %s', (ruleset, zone, count) => {
    expect(getTimeZoneItems(ruleset, zone)).toHaveLength(count);
  });
});

describe('the location', () => {
  const at = (centralCoordinate: typeof CANBERRA | null) => ({ ...INITIAL_NEW_MISSION_LOCATION, centralCoordinate });
  const place = buildMission().location;
  const unplaced = { location: place && { ...place, features: [] } };
  const usual: LocationFacts = {
    location: at(null),
    draftName: null,
    mission: null,
    deviceCoordinate: CANBERRA,
    isConnected: true,
    hasCheckFailed: false,
  };

  test.each<[Partial<LocationFacts>, object]>([
    [{}, { title: 'Location', message: 'Required', offersDevicePosition: false }],
    [{ mission: unplaced }, { offersDevicePosition: true }],
    [{ location: at({ ...CANBERRA, latitude: 0 }) }, { message: 'Required', coordinates: null }],
    [
      { deviceCoordinate: null, isConnected: false, hasCheckFailed: true },
      { message: 'Required | GPS Not Available | Offline | Airspace Check Not Available' },
    ],
    [
      { location: at(CANBERRA), isConnected: false },
      { title: 'Unnamed', message: '', coordinates: `35°18'0"S   149°6'0"E` },
    ],
    [
      {
        location: { ...at(null), backendLocationCenter: CANBERRA, name: 'Dam' },
        draftName: 'Survey',
        mission: unplaced,
      },
      { title: 'Dam' },
    ],
  ])('its row, case %#', (facts, row) => {
    expect(getLocationRow({ ...usual, ...facts })).toMatchObject(row);
  });

  test.each([
    [5, 5, false],
    [20, 5, true],
    [null, 20, true],
  ])('a position 11 m away, stored accuracy %s and new %s', (stored, accuracy, isSame) => {
    const position = { ...CANBERRA, accuracy: stored } as Parameters<typeof isWithinAccuracy>[1];
    const found = { ...position, latitude: -35.3001, accuracy };
    expect(isWithinAccuracy({ coordinates: CANBERRA, position, timeStamp: 0 }, found)).toBe(isSame);
  });

  test.each([
    [true, true, false, 'Setting location…', null],
    [false, true, true, 'Use current location', 'use'],
    [false, false, true, 'GPS unavailable — tap to retry', 'retry'],
    [false, false, false, 'Waiting for GPS', null],
  ])('the link when busy: %s, fix: %s, timed out: %s', (isBusy, hasFix, hasTimedOut, text, action) => {
    expect(getLinkState({ isBusy, hasFix, hasTimedOut })).toEqual({ text, action });
  });
});
