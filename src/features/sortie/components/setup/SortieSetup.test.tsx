import { act, screen } from '@testing-library/react';
import { declareUnserviceable } from '@/features/maintenance/rules/signoff';
import { updateSortieCraftId } from '@/features/missionDetails/actions/flights';
import { insertMission } from '@/features/missions/actions/copies';
import { updateRpaServiceabilitySignoff } from '@/features/missions/actions/run';
import type { DisplayableMission, Sortie } from '@/features/missions/types';
import { buildCraft, buildMission, buildSortie, DEVICE_ID } from '@/testing/builders';
import { choose, openFlights, tap, type } from '@/testing/flightScreens';
import { choicesOf } from '../../rules/choices';
import { SortieStatus } from '../../types';
import { SortieSetup } from './SortieSetup';

const NOTHING = { pilotId: null, craftId: null, batterySetId: null };

const open = async (own: Partial<Sortie> = {}, before?: Partial<Sortie>, mission?: Partial<DisplayableMission>) => {
  const current = buildSortie({ ...NOTHING, number: before ? 2 : 1, status: SortieStatus.NOT_STARTED, ...own });
  const phone = await openFlights(
    { missionDetail: () => <SortieSetup isPreFlightConfigurationStep /> },
    { sorties: before ? [buildSortie(before), current] : [current] },
    mission,
  );
  return { ...phone, flight: () => phone.result().sorties.at(-1) as Sortie };
};

const unlisted = { ...NOTHING, unlistedPilotId: 'uma', unlistedRpaId: 'loan', unlistedBatterySetId: 'spare' };

test.each<[string, Parameters<typeof open>, unknown[], string[]]>([
  ['a first flight with several RPAs', [], [11, null, null], ['Ada Okafor', 'Select Craft', 'Select Battery Set']],
  ['one RPA', [{}, undefined, { crafts: [buildCraft()] }], [11, 21, null], ['Kestrel']],
  ['no pilot in command', [{}, undefined, { missionCrewDetails: [] }], [null, null, null], ['Select Pilot']],
  ['its own choices', [{ pilotId: 12, craftId: 22, batterySetId: 42 }], [12, 22, 42], ['Ben Cole', 'Heron', 'Set B']],
  ['its own unlisted choices', [unlisted, {}], ['uma', 'loan', 'spare'], ['Spare (Unlisted)']],
  ['unlisted ones before', [{}, unlisted], ['uma', 'loan', null], ['Uma Fox (Unlisted)', 'Loan Drone (Unlisted)']],
  ['the pilot in command after a flight of another', [{}, { pilotId: 12 }], [11, 21, null], ['Ada Okafor']],
  ['its own after unlisted ones', [{ pilotId: 12, craftId: 22 }, unlisted], [12, 22, null], ['Ben Cole', 'Heron']],
  ['"Reconcile later" before', [{}, { batterySetId: 0 }], [11, 21, 0], ['Reconcile later']],
  ['a fuel RPA', [{ craftId: 23 }], [11, 23, 0], ['Mule']],
  ['what has left the mission', [{ pilotId: 9, craftId: 9, batterySetId: 9 }], [null, null, 9], ['Unknown']],
  ['a flight that has been flown', [{ status: SortieStatus.COMPLETED }], [null, null, null], ['Select Pilot']],
])('the set-up shows what it records: %s', async (_, given, recorded, texts) => {
  const { flight } = await open(...given);
  expect(Object.values(choicesOf(flight()))).toEqual(recorded);
  for (const text of texts) screen.getByText(text);
});

test('opening a finished set-up again changes nothing, and changes made elsewhere are shown', async () => {
  const { result, dispatch } = await open({ pilotId: 12, craftId: 22, batterySetId: 0 });
  expect(result().dirty).toBe(false);
  await act(async () => dispatch(updateSortieCraftId(1, 21)));
  screen.getByText('Kestrel');
});

test('an RPA with a defect from another mission that the server does not know of yet is marked', async () => {
  const { dispatch } = await open({ craftId: 21 });
  expect(screen.queryByText('RPA: Unserviceable')).toBeNull();
  await act(async () => {
    dispatch(insertMission(buildMission({ id: 8 }), DEVICE_ID));
    dispatch(updateRpaServiceabilitySignoff(8, declareUnserviceable(21, [], 'Hard landing')));
  });
  screen.getByText('RPA: Unserviceable');
});

test('battery sets are sorted by how they match the RPA, and a fuel RPA needs none', async () => {
  const { flight } = await open();
  await tap('Select Craft');
  await choose('Kestrel');
  await tap('Select Battery Set');
  expect(document.body.textContent).toMatch(
    /Reconcile later.*Associated Batteries.*Set C.*Compatible Batteries.*Set A.*Other Batteries.*Set B.*Spare/,
  );
  await tap('Details of Set A');
  screen.getByText('B-41');
  await tap('OK');
  await choose('Set A');
  expect(flight()).toMatchObject({ craftId: 21, batterySetId: 41 });

  await tap('Kestrel');
  await choose('Mule');
  expect(flight()).toMatchObject({ craftId: 23, batterySetId: 0 });
  expect(screen.queryByText('Battery Set')).toBeNull();
});

test('a pilot and an RPA that are typed in join the mission and are chosen', async () => {
  const { flight, result } = await open({ craftId: 21 });
  await tap('Ada Okafor', 'Add Unlisted');
  await type('Name', 'Jo van Dyk');
  await tap('Save', 'Kestrel', 'Add Unlisted');
  await type('Name', 'Hired');
  await tap('Save');

  screen.getByText('Jo van Dyk (Unlisted)');
  screen.getByText('Hired (Unlisted)');
  expect(flight()).toMatchObject({ pilotId: null, craftId: null, unlistedRpaId: result().unlistedRpas?.[1]?.id });
  expect(result().unlistedPersonnel?.[1]).toEqual({
    id: flight().unlistedPilotId,
    firstName: 'Jo',
    lastName: 'van Dyk',
  });
});

test('ticks and the search text are kept when the store changes or an entry is added', async () => {
  const { flight, result, dispatch } = await open({ unlistedEquipmentIds: ['mast'] });
  await tap('Equipment', 'Mast', 'Camera');
  await type('Search', 'moni');
  await act(async () => dispatch(updateSortieCraftId(1, 22)));
  expect(screen.getAllByRole('checkbox').map((box) => box.getAttribute('aria-label'))).toEqual([
    'Camera, Serviceable',
    'Monitor, Serviceable',
  ]);
  await tap('Monitor', 'Add Unlisted');
  await type('Name', 'Tether');
  await tap('Save', 'Done');

  expect(flight()).toMatchObject({
    equipmentIds: [51, 52],
    unlistedEquipmentIds: [result().unlistedEquipment?.[1]?.id],
  });
  screen.getByText('+ 2');
});
