import { buildComponent } from '@/testing/maintenance';
import { type InFieldMaintenance, type MaintenanceLog, type MaintenanceLogTask, ResourceCategory } from '../types';
import { listMaintenanceEntries } from './entries';

const head = { resourceCategory: ResourceCategory.CRAFT, resourceId: 21, safeToUse: true };
const log = (fields: Partial<MaintenanceLog>): MaintenanceLog => ({
  ...{ ...head, id: 1, requestTime: '2026-12-01T10:00:00Z', activities: [] },
  ...fields,
});
const record = (requestTime: string, tasks: InFieldMaintenance['tasks'] = []): InFieldMaintenance => ({
  ...{ ...head, missionId: 1, dirty: true, reasonForRequest: '' },
  ...{ requestTime, tasks },
});
const task = (id: number | null, name: string | null, notes = ''): MaintenanceLogTask => ({
  component: id ? buildComponent(id) : null,
  taskType: name ? { id: 1, name } : null,
  notes,
});
const schematic = {
  components: [buildComponent(5)],
  taskTypes: [{ id: 1, name: 'Inspect', icon: '', iconFamily: '', enabled: true }],
  attachments: [],
};

test("an RPA's logs come first, then its records that the server does not list", () => {
  const logs = [
    log({ id: 1, activities: null as never }),
    log({ id: 2, resourceId: 22 }),
    log({ id: 3, resourceCategory: ResourceCategory.BATTERY_SET }),
    null as never,
  ];
  const waiting = ['2026-12-01T10:00:00.000Z', '2026-12-01T09:00:00.000Z'].map((time) => record(time));
  expect(listMaintenanceEntries(21, logs, waiting, schematic).map(({ requestTime }) => requestTime)).toEqual([
    '2026-12-01T10:00:00Z',
    '2026-12-01T09:00:00.000Z',
  ]);
});

test('a log shows its first activity by component, with the first note of each', () => {
  const tasks = [
    ...[task(12, 'Inspect', 'first'), task(5, 'Replace'), task(12, 'Inspect', 'second'), task(5, 'Paint', 'late')],
    ...[task(7, null, 'alone'), task(null, null, 'Cracked arm')],
  ];
  const activities = [{ tasks }, { tasks: [task(1, 'Inspect', 'other')] }];
  expect(listMaintenanceEntries(21, [log({ activities })], [], schematic)).toMatchObject([
    {
      rows: [
        { name: 'PropellerP5', taskNames: ['Replace', 'Paint'] },
        { name: 'PropellerP12', taskNames: ['Inspect', 'Inspect'] },
      ],
      notes: ['first', 'alone', 'Cracked arm'],
    },
  ]);
});

test('an unsent record takes its names from the schematic, if they are still there', () => {
  const tasks = [
    { componentId: 9, taskTypeId: 1, notes: '' },
    { componentId: 5, taskTypeId: 2, notes: '' },
    { componentId: 6, taskTypeId: null, notes: 'alone' },
  ];
  expect(listMaintenanceEntries(21, undefined, [record('', tasks)], schematic)).toMatchObject([
    {
      rows: [
        { name: 'PropellerP5', taskNames: [''] },
        { name: '', taskNames: ['Inspect'] },
      ],
      notes: ['alone'],
    },
  ]);
});
