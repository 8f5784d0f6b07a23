import { renderValueLabel } from './equipmentLabels';

const groups = [{ id: 1, name: 'North' }];

it.each([
  ['rpaStatus', 'SERVICEABLE', 'Serviceable'],
  ['batteryStatus', 'RETIRED', 'Unserviceable'],
  ['workgroupIdList', [1, 2], 'North, '],
  ['workgroupIdList', [], 'No Workgroup'],
  ['workgroupIdList', undefined, 'No Workgroup'],
  ['isCompatible', false, 'No'],
  ['callSign', ' ', 'N/A'],
  ['callSign', null, 'N/A'],
  ['make', { id: 1 }, 'N/A'],
  ['initialFlightTime', 0, 0],
])('shows %s %p as %p', (key, value, label) => {
  expect(renderValueLabel(key, value, groups)).toBe(label);
});
