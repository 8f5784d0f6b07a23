import { buildDeviceEntry, buildMission, buildMissionResult, minute } from '@/testing/builders';
import { type DisplayableMission, type MissionResult, MissionType } from '../../types';
import { findEnd } from './instantEnds';

const HERE = minute(10);
const THERE = minute(20);

const known = (actualEndTime: string) => {
  const { knownPlan } = buildMissionResult();
  return { knownPlan: knownPlan && { ...knownPlan, actualEndTime } };
};
type Case = [string, string, Partial<MissionResult>, Partial<DisplayableMission>?, boolean?];

test.each<Case>([
  ['the one that others have corrected since it was sent', THERE, known(HERE)],
  ['the one here where the server has none any more', HERE, known(HERE), { actualEndTime: null }],
  ['a corrected one', HERE, { correctedEnd: HERE, ...known(minute(15)) }],
  ['one that was set back to what the server had', HERE, { correctedEnd: HERE, ...known(HERE) }],
  ['that of others where they have replaced a corrected one', THERE, { correctedEnd: minute(5), ...known(HERE) }],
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
