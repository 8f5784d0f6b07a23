import { fireEvent, screen } from '@testing-library/react';
import { getServiceabilitySignoffMobileCommand } from '@/features/missions/rules/flights/serviceabilitySignoff';
import {
  getCurrentMissionResultsServiceabilitySignoff,
  getServiceabilitySignoffDone,
} from '@/features/missions/selectors/currentResult';
import { buildCraft, buildSortie } from '@/testing/builders';
import { openMission, tap } from '@/testing/openMission';
import { type } from '@/testing/screens';
import { declareUnserviceable } from '../rules/signoff';
import { Serviceability } from './Serviceability';

const open = async () => {
  const { show, select } = await openMission(
    { crafts: [buildCraft({ id: 7, nickname: 'Alpha' })] },
    {
      unlistedRpas: [{ id: 'spare', name: 'Spare' }],
      sorties: [{ craftId: null, unlistedRpaId: 'spare' }, { craftId: 7 }, { craftId: 7 }].map(buildSortie),
    },
  );
  const sent = () => getServiceabilitySignoffMobileCommand(select(getCurrentMissionResultsServiceabilitySignoff));
  return { show, select, sent, view: show(<Serviceability />) };
};
const ticked = () => screen.queryAllByRole('checkbox', { checked: true }).map(({ textContent }) => textContent);

test('every RPA that flew is signed off once, with its own issues and text', async () => {
  const { select, sent } = await open();
  expect(screen.getAllByText(/Alpha|Spare/).map(({ textContent }) => textContent)).toEqual([
    'Alpha',
    'Spare (Unlisted)',
  ]);

  tap('Unserviceable', 'Motor Issue', 'Hard Landing', 'Add More Information');
  type('abc');
  tap('Save', 'abc');
  type('dropped');
  tap('Cancel', 'Confirm');
  expect(select(getServiceabilitySignoffDone)).toBe(false);

  fireEvent.click(screen.getByRole('button', { name: 'Unserviceable' }));
  expect(ticked()).toEqual([]);
  tap('Airframe Issue', 'Add More Information', 'Cancel', 'Cancel', 'Serviceable', 'Confirm');
  expect(select(getServiceabilitySignoffDone)).toBe(true);
  expect(sent()).toEqual([
    {
      rpaId: null,
      unlistedRpaId: 'spare',
      serviceability: 'UNSERVICEABLE',
      reason: 'Hard Landing.\tMotor Issue.\tabc',
    },
    { rpaId: 7, unlistedRpaId: null, serviceability: 'SERVICEABLE', reason: '' },
  ]);
});

test('a declaration is still there when the user returns, and can only be changed to the opposite', async () => {
  const { show, sent, view } = await open();
  tap('Unserviceable', 'Motor Issue', 'Confirm');
  view.unmount();
  show(<Serviceability />);

  tap('Spare (Unlisted)', 'Unserviceable');
  expect(screen.queryByText('Confirm')).toBeNull();
  tap('Serviceable', 'Confirm');
  expect(sent()).toMatchObject([{ unlistedRpaId: 'spare', serviceability: 'SERVICEABLE', reason: '' }]);
  tap('Spare (Unlisted)', 'Unserviceable');
  expect(ticked()).toEqual(['Motor Issue']);
});

test('an RPA with a defect is listed although it did not fly, and stays when the crew takes the defect back', async () => {
  const { show, select } = await openMission(
    { crafts: [buildCraft({ id: 7, nickname: 'Alpha' })] },
    { serviceabilitySignoff: [declareUnserviceable(7, [], 'Bent arm')] },
  );
  show(<Serviceability />);
  tap('Alpha', 'Serviceable', 'Confirm');
  expect(select(getCurrentMissionResultsServiceabilitySignoff)).toMatchObject([{ serviceability: 'SERVICEABLE' }]);
  tap('Alpha', 'Unserviceable');
});
