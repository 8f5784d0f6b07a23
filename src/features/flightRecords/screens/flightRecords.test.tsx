import { act, screen } from '@testing-library/react';
import { updateMissionResult } from '@/features/missions/actions/copies';
import { selectMission } from '@/features/missions/actions/list';
import type { MissionId, Sortie } from '@/features/missions/types';
import { updatePostedOfflineMissionCandidate } from '@/features/offlineMode/actions';
import { getNavigationHistory, navigate } from '@/navigation/service/navigation';
import { buildMission, buildSortie, DEVICE_ID } from '@/testing/builders';
import { choose, openFlights, tap, type } from '@/testing/flightScreens';
import { flyOnElsewhere, PLANNED_TWICE } from '@/testing/flyOnElsewhere';
import { getManualDurationBuffer } from '../selectors';
import { FlightRecordsAmendmentView } from './FlightRecordsAmendmentView';
import { FlightRecordsView } from './FlightRecordsView';

const FIRST = buildSortie({
  unsavedId: 'first',
  pilotId: 12,
  craftId: 22,
  equipmentIds: [52],
  unlistedEquipmentIds: ['mast'],
  startTime: new Date(2030, 0, 1, 14, 5).toISOString(),
  endTime: new Date(2030, 0, 1, 15, 7, 5).toISOString(),
});
const SECOND = buildSortie({
  unsavedId: 'second',
  number: 2,
  pilotId: null,
  craftId: null,
  unlistedPilotId: 'uma',
  unlistedRpaId: 'loan',
  notes: 'Gusty',
});

const open = async (index: number, sorties: Sortie[] = [FIRST, SECOND], id: MissionId = 1) => {
  const phone = await openFlights(
    { missionDetail: () => null, flightRecords: FlightRecordsView, amendment: FlightRecordsAmendmentView },
    { id, sorties },
    { id },
  );
  await act(async () => {
    phone.dispatch(selectMission(id));
    navigate('flightRecords', { index });
  });
  return phone;
};
const routes = () => getNavigationHistory()?.allRoutes.slice(1).join(' ');
const pressBack = () => act(async () => window.device.back());

test('a card shows a summary of its flight', async () => {
  await open(1);
  for (const text of ['Start 14:05pm (Local)', 'Duration 01:02:05', 'Uma Fox (Unlisted)', 'Gusty'])
    screen.getByText(text);
  for (const name of ['Pilot: Ben Cole', 'Battery Set: Set A', 'RP Station: Monitor', 'Payload Operations: Mast'])
    screen.getByRole('button', { name });
});

test('an earlier flight shows its own pilot and RPA, and saving it untouched changes nothing', async () => {
  const { result } = await open(1);
  await tap('Pilot: Ben Cole');
  screen.getByRole('button', { name: /^Ben Cole/ });
  screen.getByRole('button', { name: /^Heron/ });
  await tap('Save');
  expect(result().sorties).toEqual([FIRST, SECOND]);
  expect(routes()).toBe('missionDetail flightRecords');
});

test('a pilot and an RPA that no longer belong to the mission are still shown by name', async () => {
  await open(0, [{ ...FIRST, craftId: 9, pilotId: 9 }]);
  screen.getByRole('button', { name: 'Pilot: Cy Dow' });
  await tap('RPA: Condor');
  screen.getByRole('button', { name: /^Condor/ });
});

test('equipment that no longer belongs to the mission stays with its flight until the crew removes it', async () => {
  const { result } = await open(0, [{ ...FIRST, equipmentIds: [59] }]);
  await tap('Amend this Flight Record', 'Unknown', 'Camera', 'Done', 'Save');
  expect(result().sorties).toMatchObject([{ equipmentIds: [51, 59] }]);
  await tap('Amend this Flight Record', 'Camera', 'Unknown', 'Done', 'Save');
  expect(result().sorties).toMatchObject([{ equipmentIds: [51] }]);
});

test('a double tap opens the amendment only once', async () => {
  await open(1);
  const tile = screen.getByRole('button', { name: 'Pilot: Ben Cole' });
  for (const _ of [1, 2]) await act(async () => tile.click());
  expect(routes()).toBe('missionDetail flightRecords amendment');
});

test('saving a note changes only the note, even if a sync has changed flight numbers and equipment', async () => {
  const { result, dispatch } = await open(1);
  await tap('Add a Flight Note');
  await type('Flight Note', 'Birds');
  await tap('Save');
  const renumbered = [
    { ...SECOND, number: 1 },
    { ...FIRST, number: 2, equipmentIds: [51], unlistedEquipmentIds: [] },
  ];
  await act(async () => dispatch(updateMissionResult({ ...result(), sorties: renumbered })));
  await tap('Save');
  expect(result().sorties).toEqual([
    renumbered[0],
    { ...renumbered[1], notes: 'Birds', seenNotes: [''], dirty: true, editedFields: ['notes'] },
  ]);
});

test('the shown flight stays the same while another crew adds flights, also after an amendment', async () => {
  const { result, dispatch } = await open(0);
  const third = buildSortie({ id: 99, number: 3, pilotId: 12 });
  await act(async () => dispatch(updateMissionResult({ ...result(), sorties: [FIRST, SECOND, third] })));
  screen.getByRole('button', { name: 'Pilot: Uma Fox (Unlisted)' });
  await tap('Amend this Flight Record', 'Save');
  screen.getByRole('button', { name: 'Pilot: Uma Fox (Unlisted)' });
  await tap('Show 1 of 3', 'Amend this Flight Record', 'Save');
  expect(screen.queryByRole('button', { name: 'Pilot: Uma Fox (Unlisted)' })).toBeNull();
});

test('a note goes to the flight that was opened, even if another device has flown the same plan', async () => {
  const { result, dispatch } = await open(0, [{ ...FIRST, ...PLANNED_TWICE.ours }]);
  await tap('Add a Flight Note');
  await type('Flight Note', 'Birds');
  await tap('Save');
  await act(async () => dispatch(flyOnElsewhere(1, PLANNED_TWICE.theirs)));
  await tap('Save');
  expect(result().sorties.filter(({ notes }) => notes)).toMatchObject([{ startTime: PLANNED_TWICE.ours.startTime }]);
});

test('a note to a flight that others have removed is not added to another flight with the same number', async () => {
  const { result, dispatch } = await open(0);
  await tap('Add a Flight Note');
  await type('Flight Note', 'Birds');
  await tap('Save');
  const left = [{ ...SECOND, number: 1 }];
  await act(async () => dispatch(updateMissionResult({ ...result(), sorties: left })));
  await tap('Save');
  expect(result().sorties).toEqual(left);
});

test.each([
  ['Cancel', () => tap('Cancel')],
  ['the back button, once confirmed,', async () => [await pressBack(), await tap('Leave')]],
])('%s leaves the flight as it was, but the mission keeps the new unlisted entries', async (_, leave) => {
  const { result, select } = await open(0, [{ ...FIRST, pilotId: null }]);
  await tap('Amend this Flight Record', 'Edit duration', '5', 'Save', 'Heron', 'Add Unlisted');
  await type('Name', 'Hired');
  await tap('Save');
  screen.getByText('Hired (Unlisted)');
  await leave();

  expect(routes()).toBe('missionDetail flightRecords');
  expect(result().sorties).toEqual([{ ...FIRST, pilotId: null }]);
  expect(result().unlistedRpas?.[1]?.name).toBe('Hired');
  expect(select(getManualDurationBuffer)).toBeNull();
});

test('the back button asks nothing if the crew has changed nothing, even if a pilot was suggested', async () => {
  await open(0, [{ ...FIRST, pilotId: null }]);
  await tap('Amend this Flight Record');
  await pressBack();
  expect(routes()).toBe('missionDetail flightRecords');
});

test('listed choices replace unlisted ones', async () => {
  const { result } = await open(0, [{ ...SECOND, batterySetId: null, unlistedBatterySetId: 'spare' }]);
  await tap('Amend this Flight Record', 'Remote Pilot', 'Ben Cole', 'Battery Set');
  await choose('Reconcile later');
  await tap('Save');
  expect(result().sorties[0]).toMatchObject({
    pilotId: 12,
    unlistedPilotId: null,
    batterySetId: 0,
    unlistedBatterySetId: null,
    craftId: null,
    unlistedRpaId: 'loan',
  });
});

test.each([
  ['a listed', {}],
  ['an unlisted', { batterySetId: null, unlistedBatterySetId: 'spare' }],
])('a flight that is corrected to a fuel RPA no longer logs %s battery set', async (_, set) => {
  const { result } = await open(0, [{ ...FIRST, ...set }]);
  await tap('Amend this Flight Record', 'Heron');
  await choose('Mule');
  await tap('Save');
  expect(result().sorties).toMatchObject([{ craftId: 23, batterySetId: 0, unlistedBatterySetId: null }]);
});

test('a missing flight can be saved once it is complete, and is stored as shown', async () => {
  const { result } = await open(-1);
  screen.getByText('Add Flight Record');
  await tap('Save');
  screen.getByText('Flight Duration | RPA | Battery Set');
  await tap('OK', 'Edit duration', '9', '0', 'Save', 'Select Craft');
  await choose('Heron');
  await tap('Select Battery Set');
  await choose('Reconcile later');
  await tap('Add Equipment', 'Camera', 'Mast', 'Done');
  await pressBack();
  screen.getByText('This flight record will not be saved');
  await tap('Cancel', 'Save');
  screen.getByText('Flight #3');
  await tap('OK');

  expect(routes()).toBe('missionDetail');
  expect(result().sorties).toEqual([
    FIRST,
    SECOND,
    expect.objectContaining({
      number: 3,
      status: 'COMPLETED',
      manualDuration: 90,
      pilotId: null,
      unlistedPilotId: 'uma',
      craftId: 22,
      unlistedRpaId: null,
      batterySetId: 0,
      equipmentIds: [51],
      unlistedEquipmentIds: ['mast'],
    }),
  ]);
});

test('a missing flight with a fuel RPA needs no battery set, and gets a free number', async () => {
  const { result } = await open(-1, [{ ...FIRST, number: 2 }]);
  await tap('Edit duration', '1', 'Save', 'Select Craft');
  await choose('Mule');
  await tap('Save');
  screen.getByText('Flight #3');
  await tap('OK');
  expect(result().sorties[1]).toMatchObject({ number: 3, pilotId: 12, craftId: 23, batterySetId: null });
});

test('a missing flight is saved even if its mission gets its server id while the question is open', async () => {
  const { result, dispatch } = await open(-1, [FIRST], 'offline');
  await tap('Edit duration', '9', 'Save', 'Select Craft');
  await choose('Mule');
  await tap('Save');
  await act(async () => dispatch(updatePostedOfflineMissionCandidate('offline', buildMission({ id: 7 }), DEVICE_ID)));
  await tap('OK');
  expect(result()).toMatchObject({ id: 7, sorties: [{ number: 1 }, { number: 2, manualDuration: 9 }] });
});
