import { buildDeviceEntry, buildMission, buildMissionResult, minute } from '@/testing/builders';
import { type DisplayableMission, type MissionResult, MissionType } from '../../types';
import { findEnd } from './instantEnds';

const HERE = minute(10);
const THERE = minute(20);

const known = (actualEndTime: string) => {
  const { knownPlan } = buildMissionResult();
  return { knownPlan: knownPlan && { ...knownPlan, actualEndTime } };
};
/** At 30 the crew has told that its flight ended at 10, where the server had said 15. */
const told = { end: HERE, at: minute(30), seen: [minute(15)], isLandingKnown: true };

type Case = [string, string, Partial<MissionResult>, Partial<DisplayableMission>?, boolean?];

test.each<Case>([
  ['the one that others have corrected since it was sent', THERE, known(HERE)],
  ['the one here where the server has none any more', HERE, known(HERE), { actualEndTime: null }],
  ['a corrected one', HERE, { corrected: told, ...known(minute(15)) }],
  ['one that was set back to what the server had', HERE, { corrected: told, ...known(HERE) }],
  ['a later correction of others', THERE, { corrected: told }, { modificationTime: minute(31) }],
  [
    'a corrected one though others have changed something else since',
    HERE,
    { corrected: { ...told, seen: [minute(15), THERE] } },
    { modificationTime: minute(31) },
  ],
  [
    'a corrected one before a landing of others',
    HERE,
    { corrected: { ...told, isLandingKnown: false } },
    { modificationTime: minute(31) },
  ],
  [
    'that of others where they have replaced a corrected one once more',
    THERE,
    { corrected: { ...told, end: minute(5) }, ...known(HERE) },
  ],
  ['the landing before the completion by the office', HERE, {}, {}, true],
  [
    'that of others who may have landed it',
    THERE,
    {},
    { devices: [buildDeviceEntry({ deviceIdentifier: 'other' })] },
    true,
  ],
  ['an earlier completion by the office', minute(8), {}, { actualEndTime: minute(8) }, true],
  ['the later end of a planned mission', THERE, {}, { type: MissionType.STANDARD }, true],
])('of two ends counts %s', (_, expected, local, mission = {}, givesWay = false) => {
  const times = { actualStartTime: minute(1), modificationTime: minute(25) };
  const served = buildMission({ type: MissionType.INSTANT_MISSION, ...times, actualEndTime: THERE, ...mission });
  const held = buildMissionResult({ ...times, actualEndTime: HERE, dirty: true, ...local });
  expect(findEnd(served, held, 'mine', givesWay)).toBe(expected);
});
