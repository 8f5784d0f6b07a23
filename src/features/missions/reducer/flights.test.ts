import type { UnknownAction } from '@reduxjs/toolkit';
import * as flights from '@/features/missionDetails/actions/flights';
import { MissionMainStep, MissionSubStep, WorkflowStep } from '@/features/missionWorkflow/types';
import { SortieStatus } from '@/features/sortie/types';
import {
  buildDeviceEntry,
  buildFormResponse,
  buildMission,
  buildMissionResult,
  buildServerSortie,
  buildSortie,
  DEVICE_ID,
  minute,
} from '@/testing/builders';
import { updateMissions } from '../actions/list';
import { preparedPreDepartureMission, updateNextStep } from '../actions/run';
import { uploadMissionDone } from '../actions/sync';
import { at, FLIGHT_FORMS, FLIGHT_RECORDS } from '../rules/missionStep';
import { TAKEOVER_STEP } from '../rules/primaryDevice';
import { initialMissionResultsState, type MissionResult, MissionStatus } from '../types';
import { missionResultsReducer } from './results';

const status = MissionStatus.FLYING;

const changed = (fields: Partial<MissionResult>, ...actions: UnknownAction[]) =>
  actions.reduce(missionResultsReducer, {
    ...initialMissionResultsState,
    missionResults: [buildMissionResult({ status, ...fields })],
  }).missionResults[0];

/** The server's copy with flights of these ids and numbers. */
const withFlights = (...listed: [number, number][]) =>
  buildMission({
    status,
    modificationTime: minute(5),
    sorties: listed.map(([id, number]) => buildServerSortie({ id, number, status: SortieStatus.NOT_STARTED })),
  });
const refresh = (...listed: [number, number][]) => updateMissions([withFlights(...listed)], DEVICE_ID);
const flightsOf = (result?: MissionResult) => result?.sorties.map(({ id, number }) => `${id} #${number}`);

const own = buildSortie({ id: 10, status: SortieStatus.STARTED, modificationTime: minute(0) });
const landed = { ...own, status: SortieStatus.COMPLETED };

describe('a flight that the office adds', () => {
  test.each<[string, Partial<MissionResult>, string[]]>([
    ['in the air', { sorties: [own] }, ['11 #2', '10 #1']],
    ['being prepared', { sorties: [{ ...own, status: SortieStatus.NOT_STARTED }] }, ['11 #2', '10 #1']],
    [
      'having its forms filled',
      { sorties: [landed], missionStep: at(MissionMainStep.POST_FLIGHT, MissionSubStep.POST_FLIGHT) },
      ['11 #2', '10 #1'],
    ],
    ['finished', { sorties: [landed], missionStep: FLIGHT_RECORDS }, ['10 #1', '11 #2']],
  ])('while the crew’s own is %s', (_, fields, expected) => {
    expect(flightsOf(changed(fields, refresh([10, 1], [11, 2])))).toEqual(expected);
  });

  test('is not landed in place of the crew’s own, not even after an upload', () => {
    const reply = uploadMissionDone(withFlights([10, 1], [11, 2]));
    const result = changed({ sorties: [own] }, refresh([10, 1], [11, 2]), reply, flights.endSortie(1, own, minute(9)));
    expect(result?.sorties.filter(({ endTime }) => endTime)).toMatchObject([{ id: 10, endTime: minute(9) }]);
  });

  test('has a number of its own, and is not skipped in place of the flight that had it before', () => {
    const second = { ...own, id: 12, number: 2, status: SortieStatus.NOT_STARTED };
    const merged = changed({ dirty: true, sorties: [landed, second] }, refresh([11, 1], [10, 2], [12, 3]));
    expect(flightsOf(merged)).toEqual(['11 #1', '10 #2', '12 #3']);
    expect(flightsOf(changed({ ...merged }, flights.skipSortie(1, second)))).toEqual(['11 #1', '10 #2']);
    // Others may have removed the flight while the page was open.
    expect(changed({ ...merged }, flights.skipSortie(1, buildSortie({ id: 13 })))?.sorties).toHaveLength(3);
  });
});

test.each([
  ['skipped', flights.skipSortie(1, own)],
  ['begun anew for another RPA', flights.clearSortieResponses(1)],
])('a flight that another crew has flown meanwhile is not %s', (_, action) => {
  const flown = { ...landed, formResponses: { [WorkflowStep.WFS_PRE_FLIGHT]: [buildFormResponse()] } };
  expect(changed({ sorties: [flown] }, action)?.sorties).toEqual([flown]);
});

/** The crew has filled one of two forms when another crew takes the mission back and completes it. */
test.each([
  ['is asked for the rest', [], FLIGHT_FORMS],
  [
    'that has gone on from there sees that it has ended',
    [updateNextStep(1, FLIGHT_RECORDS.missionMainStep, FLIGHT_RECORDS.missionSubStep)],
    undefined,
  ],
])('a crew at the forms of its flight %s', (_, steps, expected) => {
  const flown = { id: 10, startTime: minute(1), endTime: minute(4) };
  const mission = buildMission({
    status: MissionStatus.DONE_FLYING,
    modificationTime: minute(5),
    sorties: [buildServerSortie(flown)],
    devices: [buildDeviceEntry({ deviceIdentifier: 'other' })],
  });
  const completed = { ...mission, status: MissionStatus.COMPLETED, modificationTime: minute(6) };
  const answer = buildFormResponse({ needsSync: false });
  const result = changed(
    { sorties: [{ ...own, ...flown, takeOff: 'unsent' }] },
    flights.endSortie(1, own, minute(4)),
    flights.completeFlightDocumentation(WorkflowStep.WFS_POST_FLIGHT, 1, [answer]),
    ...steps,
    uploadMissionDone(mission),
    updateMissions([mission], DEVICE_ID),
    updateNextStep(1, TAKEOVER_STEP.missionMainStep, TAKEOVER_STEP.missionSubStep),
    updateMissions([completed], DEVICE_ID),
  );
  expect(result).toMatchObject({ status: MissionStatus.COMPLETED, missionStep: expected });
});

test.each<[UnknownAction, object]>([
  [preparedPreDepartureMission(1), { status: MissionStatus.PREPARED }],
  [
    flights.startSortie(1, buildSortie({ status: SortieStatus.NOT_STARTED }), []),
    {
      status,
      missionStep: at(MissionMainStep.IN_FLIGHT, MissionSubStep.END_FLIGHT),
      sorties: [{ status: SortieStatus.STARTED, startTime: expect.any(String), dirty: true }],
    },
  ],
  [flights.addMissingSortie(1, 2, DEVICE_ID, { duration: 90 }), { sorties: [{ dirty: false }, { dirty: true }] }],
])('$type is recorded and waits to be sent', (action, expected) => {
  expect(changed({ sorties: [buildSortie()] }, action)).toMatchObject({ dirty: true, ...expected });
});
