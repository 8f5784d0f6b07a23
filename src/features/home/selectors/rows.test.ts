import { combineReducers } from '@reduxjs/toolkit';
import { type DisplayableMission, type MissionListState, MissionStatus } from '@/features/missions/types';
import { INITIAL_NEW_MISSION_DETAILS } from '@/features/planMission/types';
import { reducers } from '@/store/reducers';
import type { RootState } from '@/store/rootState';
import { buildMission, buildMissionResult } from '@/testing/builders';
import type { ListRow } from '../types';
import { getDummyMissionRows, getHasMissionInProgress, getMissionRows } from './rows';

const { READY_TO_FLY, PREPARED, ON_SITE, FLYING, COMPLETED, CANCELLED, FINALISED, DRAFT } = MissionStatus;
const initial = combineReducers(reducers)(undefined, { type: 'start' });

/** A mission on the server with its status on this device. */
type Given = Partial<DisplayableMission> & { local?: MissionStatus; draftOf?: number };

const stateOf = (given: Given[], list: Partial<MissionListState> = {}): RootState => ({
  ...initial,
  MissionListReducer: {
    ...initial.MissionListReducer,
    orgSelected: 5,
    missionList: given.map(({ local: _, draftOf: __, ...fields }) => buildMission(fields)),
    ...list,
  },
  MissionResultsReducer: {
    ...initial.MissionResultsReducer,
    missionResults: given.flatMap(({ id, local, draftOf }) =>
      local
        ? [
            buildMissionResult({
              id,
              status: local,
              draftDetails: draftOf ? { ...INITIAL_NEW_MISSION_DETAILS, organisationId: draftOf } : undefined,
            }),
          ]
        : [],
    ),
  },
});

const read = (state: RootState, select: (state: RootState) => ListRow[] = getMissionRows) =>
  select(state)
    .map((row) => (row.type === 'DIVIDER' ? `${row.name}:` : row.missionId))
    .join(' ');

beforeEach(() => {
  jest.useFakeTimers({ now: new Date(2026, 11, 10, 9) });
});
afterEach(() => {
  jest.useRealTimers();
});

const on = (day: number, hour = 12) => new Date(2026, 11, day, hour).toISOString();

test('missions are listed in sections by their status on the device, newest first', () => {
  const state = stateOf([
    { id: 1, local: READY_TO_FLY, missionDate: on(10, 0) },
    { id: 2, local: READY_TO_FLY, missionDate: on(9, 23) },
    { id: 3, local: PREPARED, missionDate: on(12) },
    { id: 4, local: ON_SITE, missionDate: on(1), status: READY_TO_FLY },
    { id: 5, local: FLYING, missionDate: on(2), status: READY_TO_FLY },
    { id: 6, local: COMPLETED, missionDate: on(3), status: FLYING },
    { id: 7, local: FINALISED },
    { id: 8 },
    { id: 9, local: FLYING, organisationId: 6 },
    { id: 10, local: READY_TO_FLY, missionDate: undefined },
  ]);
  expect(read(state)).toBe('IN PROGRESS: 5 4 OVERDUE: 2 UPCOMING: 3 1 10 DONE: 6');
});

test('missions at the same time are sorted by status', () => {
  const given = [CANCELLED, READY_TO_FLY, COMPLETED, PREPARED].map((local, i) => ({
    id: i,
    local,
    missionDate: on(20),
  }));
  expect(read(stateOf(given))).toBe('UPCOMING: 3 1 DONE: 2 0');
});

test('running missions of other organisations are listed if the selected one has none', () => {
  const given = [
    { id: 1, local: FLYING, organisationId: 6 },
    { id: 2, local: DRAFT, draftOf: 5, status: DRAFT },
    { id: 3, local: DRAFT, draftOf: 6, status: DRAFT },
  ];
  expect(read(stateOf(given))).toBe('IN PROGRESS: 1');
  expect(read(stateOf(given, { statusFilter: 'DRAFT' }))).toBe('IN PROGRESS: 1 DRAFT: 2');
  expect(read(stateOf(given, { orgSelected: null }))).toBe('IN PROGRESS: 1');
  expect(getHasMissionInProgress(stateOf(given))).toBe(true);
});

test('dummy missions are listed under "Missions" but not under "Drafts"', () => {
  const given = [
    { id: 1, local: READY_TO_FLY, isDummy: true },
    { id: 2, local: READY_TO_FLY },
  ];
  expect(read(stateOf(given), getDummyMissionRows)).toBe('1');
  expect(read(stateOf(given, { statusFilter: 'DRAFT' }), getDummyMissionRows)).toBe('');
});
