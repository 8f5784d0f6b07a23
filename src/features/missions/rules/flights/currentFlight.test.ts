import { MissionMainStep, MissionSubStep } from '@/features/missionWorkflow/types';
import { SortieStatus } from '@/features/sortie/types';
import { buildDeviceEntry, buildMissionResult, buildSortie, minute } from '@/testing/builders';
import { type MissionResult, MissionStatus, type Sortie } from '../../types';
import { at } from '../missionStep';
import { TAKEOVER_STEP } from '../primaryDevice';
import { isTimerRunning, keepCurrentLast } from './currentFlight';

const { STARTED, COMPLETED: LANDED } = SortieStatus;

test.each<[string, boolean, Partial<Sortie>, Partial<MissionResult>?]>([
  ['in the air, with the role', true, { status: STARTED }],
  [
    'in the air, which only this device knows',
    true,
    { status: STARTED, takeOff: 'unsent' },
    { localPrimaryDeviceInfo: null },
  ],
  ['in the air elsewhere', false, { status: STARTED, takeOff: 'sent' }, { localPrimaryDeviceInfo: null }],
  ['landed', false, { status: LANDED, takeOff: 'unsent' }],
  ['left in the air by a mission that has ended', false, { status: STARTED }, { status: MissionStatus.COMPLETED }],
])('the timer of a flight that is %s runs here: %s', (_, expected, flight, fields = {}) => {
  const localPrimaryDeviceInfo = { ...buildDeviceEntry(), status: 'SYNCED' as const };
  const sorties = [buildSortie(flight)];
  const result = buildMissionResult({ status: MissionStatus.FLYING, localPrimaryDeviceInfo, sorties, ...fields });
  expect(isTimerRunning(result)).toBe(expected);
});

const FILLING = at(MissionMainStep.POST_FLIGHT, MissionSubStep.POST_FLIGHT);

test.each<[string, SortieStatus, MissionResult['missionStep'], SortieStatus, number[]]>([
  ['stays last while it is in the air', STARTED, TAKEOVER_STEP, STARTED, [11, 10]],
  ['stays last while it has its forms filled', LANDED, FILLING, LANDED, [11, 10]],
  ['gives way to one that another crew has left in the air', LANDED, FILLING, STARTED, [10, 11]],
  [
    'gives way when it is finished',
    LANDED,
    at(MissionMainStep.POST_MISSION, MissionSubStep.POST_MISSION),
    STARTED,
    [10, 11],
  ],
])('the crew’s last flight %s', (_, status, step, elsewhere, expected) => {
  const held = buildSortie({ id: 10, status });
  const other = buildSortie({ id: 11, number: 2, status: elsewhere, startTime: minute(1) });
  expect(keepCurrentLast([held, other], [held], step).map(({ id }) => id)).toEqual(expected);
});
