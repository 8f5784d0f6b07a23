import { pick } from 'es-toolkit';
import { type ServerSignoff, Serviceability, type ServiceabilitySignoff } from '@/features/maintenance/types';
import { SortieStatus } from '@/features/sortie/types';
import {
  buildMission,
  buildMissionResult,
  buildServerSortie,
  buildSortie,
  DEVICE_ID,
  minute,
} from '@/testing/builders';
import { type DisplayableMission, type MissionResult, MissionStatus } from '../../types';
import { newRemoteMissionToMissionResult } from '../conversion';
import { mergeServerMission } from './mergeMissionResult';

const { DRAFT, READY_TO_FLY, FLYING, DONE_FLYING, COMPLETED } = MissionStatus;
const { SERVICEABLE, UNSERVICEABLE } = Serviceability;
const merge = (mission: Partial<DisplayableMission>, local: Partial<MissionResult>) =>
  mergeServerMission(
    buildMission({ status: FLYING, modificationTime: minute(1), ...mission }),
    buildMissionResult({ status: FLYING, ...local }),
    DEVICE_ID,
  );

describe('sign-offs', () => {
  const signOff = (
    serviceability: Serviceability | null,
    fields: Partial<ServiceabilitySignoff> = {},
  ): ServiceabilitySignoff => ({
    ...{ rpaId: 21, unlistedRpaId: null, serviceability, unserviceablePresetIssuesIndex: [] },
    ...fields,
  });
  const onServer = (serviceability: Serviceability, fields: Partial<ServerSignoff> = {}): ServerSignoff => ({
    ...{ rpaId: 21, unlistedRpaId: null, maintenanceLogId: null, serviceability, signoffTime: minute(1) },
    ...fields,
  });
  const unlisted = { rpaId: undefined, unlistedRpaId: 'u1' };

  test.each([READY_TO_FLY, FLYING, DONE_FLYING])('wait for the end of a mission that is %s', (status) => {
    const held = [signOff(null)];
    expect(merge({ status }, { status, serviceabilitySignoff: held }).serviceabilitySignoff).toEqual(held);
  });

  test.each([
    ['the RPA has been flown elsewhere since', SERVICEABLE, { craftId: 21 }, 0],
    ['the RPA has a defect', UNSERVICEABLE, { craftId: 21 }, 1],
    ['another RPA has been flown', SERVICEABLE, { craftId: 22 }, 1],
    ['the crew knew of the flight', SERVICEABLE, { id: 10, craftId: 21 }, 1],
    ['the crew knew of it as planned', SERVICEABLE, { id: 12, craftId: 21 }, 0],
    ['one is only being prepared', SERVICEABLE, { craftId: 21, status: SortieStatus.NOT_STARTED }, 1],
  ])('stop counting only if the RPA was called fit and has been flown since: %s', (_, verdict, flight, left) => {
    const planned = { id: 12, number: 2, status: SortieStatus.NOT_STARTED };
    const sorties = [buildSortie({ id: 10, craftId: 21 }), buildSortie(planned)];
    const served = buildServerSortie({ id: 11, status: SortieStatus.COMPLETED, ...flight });
    const merged = merge({ sorties: [served] }, { sorties, serviceabilitySignoff: [signOff(verdict)] });
    expect(merged.serviceabilitySignoff).toHaveLength(left);
  });

  const [defect, signedOff] = ['unsent UNSERVICEABLE', 'UNSERVICEABLE'];
  const told = (list: ServiceabilitySignoff[] = []) =>
    list.map(({ signoffTime, serviceability }) => `${signoffTime ? '' : 'unsent '}${serviceability}`);
  test.each<[string, ServiceabilitySignoff, ServerSignoff | ServerSignoff[], string[], Partial<MissionResult>?]>([
    ['a defect stays where others call the RPA fit', signOff(UNSERVICEABLE), onServer(SERVICEABLE), [defect]],
    [
      'a defect stays beside that of another RPA',
      signOff(UNSERVICEABLE),
      [onServer(UNSERVICEABLE, { rpaId: 22 }), onServer(SERVICEABLE)],
      [signedOff, defect],
    ],
    ['a defect that others know is settled', signOff(UNSERVICEABLE), onServer(UNSERVICEABLE), [signedOff]],
    ['a defect that others have found counts', signOff(SERVICEABLE), onServer(UNSERVICEABLE), [signedOff]],
    [
      'a defect that has been sent is the office’s to settle',
      signOff(UNSERVICEABLE, { signoffTime: minute(0) }),
      onServer(SERVICEABLE),
      ['SERVICEABLE'],
    ],
    [
      'a defect of a mission whose end has been sent is the office’s to settle too',
      signOff(UNSERVICEABLE),
      onServer(SERVICEABLE),
      ['SERVICEABLE'],
      { status: COMPLETED },
    ],
    [
      'the defect of another RPA settles none',
      signOff(UNSERVICEABLE),
      onServer(UNSERVICEABLE, { rpaId: 22 }),
      [signedOff, defect],
    ],
    [
      'the defect of an unlisted RPA does not settle one either',
      signOff(UNSERVICEABLE, unlisted),
      onServer(UNSERVICEABLE, { rpaId: null, unlistedRpaId: 'u2' }),
      [signedOff, defect],
    ],
    [
      'an unlisted RPA has one as well',
      signOff(SERVICEABLE, unlisted),
      onServer(UNSERVICEABLE, { rpaId: null, unlistedRpaId: 'u1' }),
      [signedOff],
    ],
    [
      'a listed RPA may lack the id of an unlisted one',
      signOff(SERVICEABLE),
      onServer(SERVICEABLE, { unlistedRpaId: undefined }),
      ['SERVICEABLE'],
    ],
  ])('%s', (_, held, served, expected, local = {}) => {
    const merged = merge({ serviceabilitySignoffs: [served].flat() }, { serviceabilitySignoff: [held], ...local });
    expect(told(merged.serviceabilitySignoff)).toEqual(expected);
  });

  test.each<[string, Serviceability, MissionStatus, MissionStatus, boolean]>([
    ['another device has completed the mission', UNSERVICEABLE, FLYING, COMPLETED, true],
    ['it will go with the mission’s end', UNSERVICEABLE, FLYING, DONE_FLYING, false],
    ['the RPA is fit', SERVICEABLE, FLYING, COMPLETED, false],
  ])('when %s, a completion for it: %s, %s, %s', (_, verdict, held, status, dirty) => {
    expect(merge({ status }, { status: held, serviceabilitySignoff: [signOff(verdict)] }).dirty).toBe(dirty);
  });
});

test.each([
  ['stay until they are sent', FLYING, true, ['p2', 'p1']],
  ['stay until the server has heard of the mission’s start', DRAFT, true, ['p2', 'p1']],
  ['follow the server without unsent work', FLYING, false, ['p2']],
])('people that the crew has typed in %s', (_, status, dirty, expected) => {
  const person = (id: string) => ({ id, firstName: 'Bo', lastName: 'Ek' });
  const rpas = [{ id: 'r1', name: 'Loan' }];
  const merged = merge(
    { status, unlistedPersonnel: [person('p2')], unlistedRpas: undefined, unlistedBatterySets: undefined },
    {
      ...pick(newRemoteMissionToMissionResult(buildMission(), ''), ['draftDetails', 'draftLocation']),
      ...{ unlistedPersonnel: [person('p2'), person('p1')], unlistedRpas: rpas, dirty },
      editedFields: [],
    },
  );
  expect(merged.unlistedPersonnel?.map(({ id }) => id)).toEqual(expected);
  expect(merged.unlistedRpas).toEqual(dirty ? rpas : undefined);
  // An empty list in a post would clear the server's.
  expect(merged.unlistedBatterySets).toBeUndefined();
});
