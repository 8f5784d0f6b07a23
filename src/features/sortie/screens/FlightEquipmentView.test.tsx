import { act, screen } from '@testing-library/react';
import { navigate } from '@/navigation/service/navigation';
import { buildSortie } from '@/testing/builders';
import { openFlights, tap, type } from '@/testing/flightScreens';
import { FlightEquipmentView } from './FlightEquipmentView';

test.each([
  ['Done', [52], ['mast', expect.any(String)]],
  ['Back', [51], []],
])('after %s the mission keeps the item that was added', async (button, equipmentIds, unlistedEquipmentIds) => {
  const { result } = await openFlights(
    { missionDetail: () => null, flightEquipment: FlightEquipmentView },
    { sorties: [buildSortie({ equipmentIds: [51] })] },
  );
  await act(async () => navigate('flightEquipment'));
  expect(screen.queryByText('Monitor')).toBeNull();
  await tap('Camera', 'Mast (Unlisted)', 'RP Station', 'Monitor', 'Add Unlisted');
  await type('Equipment Name', 'Tether');
  await tap('Save', button);

  expect(screen.queryByText('Payloads & Equipment')).toBeNull();
  expect(result().sorties[0]).toMatchObject({ equipmentIds, unlistedEquipmentIds });
  expect(result().unlistedEquipment?.[1]).toMatchObject({ name: 'Tether', category: null });
});
