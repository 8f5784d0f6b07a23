import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import { getCurrentMissionResultsServiceabilitySignoff } from '@/features/missions/selectors/currentResult';
import { buildCraft } from '@/testing/builders';
import { startFakeServer } from '@/testing/fakeServer';
import { buildComponent } from '@/testing/maintenance';
import { openMission, tap } from '@/testing/openMission';
import { isEnabled, type } from '@/testing/screens';
import { initInFieldMaintenanceActivity, storeInFieldMaintenance } from '../actions';
import { getCurrentInFieldMaintenanceTasks } from '../selectors';
import { ResourceCategory } from '../types';
import { InFieldMaintenanceView } from './InFieldMaintenanceView';

jest.mock('@/navigation/service/hooks');

const PICTURE = 'GET /mobileapi/schematics/5/attachments/*';
const taskType = (id: number, name: string, enabled = true) => ({ id, name, enabled, icon: 'cog', iconFamily: '' });

const open = async (rpaId: number | null, picture = '<?xml version="1.0"?><svg></svg>') => {
  const server = startFakeServer({ [PICTURE]: () => picture });
  const app = await openMission(
    {
      crafts: [
        buildCraft({ id: 21, nickname: 'Alpha', rpaTypeId: 1 }),
        buildCraft({ id: 22, nickname: 'Bravo', rpaTypeId: 2 }),
      ],
      rpaTypeMaintenance: {
        1: {
          taskTypes: [taskType(7, 'Inspect'), taskType(8, 'Paint', false)],
          schematic: {
            components: [
              ...[buildComponent(1), buildComponent(2), buildComponent(3, 'Motor')],
              buildComponent(4, 'Cell', ResourceCategory.BATTERY),
            ],
            attachments: [{ id: 51, contentType: 'image/svg+xml' }],
          },
        },
      },
    },
    {},
  );
  app.dispatch(initInFieldMaintenanceActivity(1, rpaId, ResourceCategory.CRAFT));
  const dispatch = jest.spyOn(app.store, 'dispatch');
  app.show(<InFieldMaintenanceView />);
  const stored = () => dispatch.mock.calls.flat().filter(storeInFieldMaintenance.match);
  return { ...app, server, stored, signoffs: () => app.select(getCurrentMissionResultsServiceabilitySignoff) };
};

const press = async (...labels: string[]) => {
  for (const label of labels) await act(async () => fireEvent.click(screen.getByLabelText(label)));
};
const choose = (text: string) => act(async () => tap(text));

test('tasks are kept when the component type changes; another RPA clears them and the declaration', async () => {
  const { select } = await open(null);
  screen.getByText('RPA needs to be selected');
  await press('Show the RPAs');
  tap('Alpha');
  expect([screen.queryByLabelText(/Show 2/), screen.queryByText('Cell')]).toEqual([null, null]);

  await choose('Propeller');
  await press('Inspect: Propeller P2', 'Note: Propeller P2');
  type('Chipped');
  tap('Save');
  await press('Note: Propeller P2');
  screen.getByDisplayValue('Chipped');
  tap('Save');
  await choose('Motor');
  expect([screen.queryByText('Paint'), screen.queryByText('Tap to Enlarge')]).toEqual([null, null]);
  expect(select(getCurrentInFieldMaintenanceTasks)?.[1]).toEqual({ componentId: 2, notes: 'Chipped', taskTypeId: [7] });
  expect(isEnabled('Save')).toBe(false);
  tap('Serviceable');
  expect(isEnabled('Save')).toBe(true);

  await press('Show the RPAs');
  tap('Bravo');
  screen.getByText('No components setup for this RPA');
  expect([select(getCurrentInFieldMaintenanceTasks), isEnabled('Save')]).toEqual([[], false]);
  await press('Show the RPAs');
  tap('Alpha');
  await choose('Motor');
  expect(isEnabled('Save')).toBe(false);
});

test('an unserviceable RPA is signed off with its reason, and the activity stored', async () => {
  const { stored, signoffs } = await open(21);
  await choose('Motor');
  tap('Unserviceable', 'Save', 'Motor Issue', 'Add More Information');
  type('Smoke');
  tap('Save', 'Cancel', 'Save', 'Confirm');
  expect(signoffs()).toMatchObject([
    {
      ...{ rpaId: 21, serviceability: 'UNSERVICEABLE', reason: 'Smoke' },
      unserviceablePresetIssuesIndex: [false, false, false, false, true, false],
    },
  ]);
  expect(stored()).toEqual([storeInFieldMaintenance(1, false)]);
});

test('a defect stores only a sign-off, and leaving the screen stores nothing', async () => {
  const { stored, signoffs } = await open(21);
  await choose('Motor');
  tap('Serviceable', 'Cancel', 'Leave', 'Defect (RPA Unserviceable)', 'Add More Information');
  type('dropped');
  tap('Cancel', 'Confirm');
  expect(signoffs()).toMatchObject([{ rpaId: 21, serviceability: 'UNSERVICEABLE', reason: null }]);
  expect(stored()).toEqual([]);
});

test.each([
  ['a drawing is shown as an image, never as markup', '<svg><script>alert(1)</script></svg>', 1],
  ["a portal's page is not shown as a drawing", '<!doctype html><html><svg></svg></html>', 0],
])('%s', async (_, picture, images) => {
  const { server } = await open(21, picture);
  await choose('Propeller');
  await waitFor(() => expect(server.calls[0]?.end).toBe(200));
  await act(async () => {});
  expect(server.calls.map(({ query }) => String(query))).toEqual(['managingOrganisationId=5']);
  expect(screen.queryAllByAltText('Schematic')).toHaveLength(images);
  expect(document.querySelector('script')).toBeNull();
});
