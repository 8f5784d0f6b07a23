import { MissionMainStep, MissionSubStep } from '@/features/missionWorkflow/types';
import { SortieStatus } from '@/features/sortie/types';
import { buildDeviceEntry, buildMissionResult, buildSortie, DEVICE_ID, minute } from '@/testing/builders';
import { type DeviceEntry, type LocalPrimaryDeviceInfo, MissionStatus, type Sortie } from '../types';
import { initCurrentMissionStep, validateMissionStatus } from './missionStep';
import { calcLocalPrimaryDeviceInfo } from './primaryDevice';

const { PRE_DEPARTURE, PRE_MISSION, PRE_FLIGHT, IN_FLIGHT, POST_FLIGHT, POST_MISSION } = MissionMainStep;
const { READY_TO_FLY, ON_SITE, FLYING, COMPLETED } = MissionStatus;
type Case = {
  status: MissionStatus;
  stored?: [MissionMainStep, MissionSubStep];
  flight?: SortieStatus;
  takeOff?: Sortie['takeOff'];
  device?: DeviceEntry;
  documentation?: boolean;
};
const mine = buildDeviceEntry();
const other = buildDeviceEntry({ deviceIdentifier: 'other' });
const givenBack = { ...mine, endTime: minute(5) };

test.each<[string, Case, [MissionMainStep, MissionSubStep], MissionStatus | null | undefined]>([
  [
    'held by another device',
    { status: ON_SITE, device: other, documentation: true },
    [PRE_MISSION, MissionSubStep.TAKEOVER_PRIMARY_ROLE],
    undefined,
  ],
  [
    'given back by this device',
    { status: ON_SITE, device: givenBack, documentation: true },
    [PRE_MISSION, MissionSubStep.TAKEOVER_PRIMARY_ROLE],
    undefined,
  ],
  [
    'held by another device, with a flight in the air that only this one knows',
    { status: FLYING, device: other, flight: SortieStatus.STARTED, takeOff: 'unsent' },
    [IN_FLIGHT, MissionSubStep.END_FLIGHT],
    null,
  ],
  ['on site', { status: ON_SITE, documentation: true }, [PRE_MISSION, MissionSubStep.PRE_MISSION], null],
  ['flying without flights', { status: FLYING }, [PRE_MISSION, MissionSubStep.START_MISSION], null],
  [
    'an aborted flight',
    { status: FLYING, flight: SortieStatus.ABORTED },
    [POST_FLIGHT, MissionSubStep.FLIGHT_RECORDS],
    undefined,
  ],
  [
    'waiting with pre-departure documentation',
    { status: READY_TO_FLY, stored: [PRE_MISSION, MissionSubStep.ACTIVATE_MISSION], documentation: true },
    [PRE_DEPARTURE, MissionSubStep.ACTIVATE_PRE_DEPARTURE],
    null,
  ],
  [
    'stored in the checklist',
    { status: FLYING, stored: [PRE_FLIGHT, MissionSubStep.PRE_FLIGHT] },
    [PRE_FLIGHT, MissionSubStep.PRE_FLIGHT_CONFIGURATION],
    null,
  ],
  [
    'stored in a screen of old',
    { status: FLYING, stored: [POST_FLIGHT, MissionSubStep.EDIT_SORTIE_DURATION] },
    [POST_FLIGHT, MissionSubStep.POST_FLIGHT],
    null,
  ],
  ['completed elsewhere', { status: COMPLETED, device: other }, [POST_MISSION, MissionSubStep.MISSION_SUMMARY], null],
  [
    'a status behind its step',
    { status: READY_TO_FLY, stored: [PRE_MISSION, MissionSubStep.PRE_MISSION] },
    [PRE_MISSION, MissionSubStep.PRE_MISSION],
    ON_SITE,
  ],
])('%s', (_, { status, stored = [], flight, takeOff, device = mine, documentation = false }, expected, corrected) => {
  const sorties = flight ? [buildSortie({ status: flight, takeOff })] : [];
  const info: LocalPrimaryDeviceInfo = { ...device, status: 'SYNCED' };
  const step = initCurrentMissionStep(
    stored[0],
    stored[1],
    buildMissionResult({ status, sorties }),
    sorties.at(-1),
    info,
    DEVICE_ID,
    documentation,
    documentation,
  );
  expect([step.missionMainStep, step.missionSubStep]).toEqual(expected);
  expect(validateMissionStatus(step, status)).toBe(corrected);
});

test.each([
  ['another has it', [other], undefined],
  ['it has given the role back', [givenBack], undefined],
  ['it has taken the role over', [{ ...other, endTime: minute(5) }, mine], { ...mine, status: 'SYNCED' }],
])('what a device holds of a mission when %s', (_, devices, held) => {
  expect(calcLocalPrimaryDeviceInfo(devices, DEVICE_ID)).toEqual(held);
});
