import { combineReducers } from '@reduxjs/toolkit';
import { type MissionResult, MissionStatus, MissionType } from '@/features/missions/types';
import { buildMessage, buildMission, buildMissionResult, buildOrganisation, buildSortie } from '@/testing/builders';
import { reducers } from './reducers';
import type { RootState } from './rootState';
import * as selectors from './selectors';

const initial = combineReducers(reducers)(undefined, { type: 'start' }) as RootState;
const flying: MissionResult = buildMissionResult({
  status: MissionStatus.FLYING,
  dirty: true,
  sorties: [buildSortie()],
  discussions: [buildMessage()],
});
const inUse: RootState = {
  ...initial,
  MissionListReducer: {
    ...initial.MissionListReducer,
    missionList: [buildMission(), buildMission({ id: 2, type: MissionType.INSTANT_MISSION })],
    organisationList: [buildOrganisation()],
    orgSelected: 5,
  },
  MissionResultsReducer: { ...initial.MissionResultsReducer, missionResults: [flying] },
  MissionSelectionReducer: { currentMissionId: 1 },
};

/** Leaves out the selectors that return a whole slice or make another selector. */
const { getRootState: _, ...others } = selectors;
const answering = Object.entries(others).filter(([name]) => !/^make|^selectedOrgHasFeature$|^get\w+State$/.test(name));

test.each([
  ['after the start', initial],
  ['with a mission open', inUse],
])('%s, an unrelated action changes no selected value', (_name, state) => {
  const later = Object.fromEntries(Object.entries(state).map(([name, slice]) => [name, { ...slice }])) as RootState;
  const changed = answering.filter(([, selector]) => {
    const select = selector as (given: RootState, id: number) => unknown;
    return !Object.is(select(state, 1), select(later, 1));
  });
  expect(changed.map(([name]) => name)).toEqual([]);
});
