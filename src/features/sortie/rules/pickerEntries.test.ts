import { appColors } from '@/core/palette';
import {
  getIndicatorStatusColor,
  getStatusLabel,
  groupEntries,
  type PickerEntry,
  searchEntries,
} from './pickerEntries';

const { rtfColor, underMaintenanceYellow, unserviceableRed, documentation } = appColors;

test.each<[string, boolean, number[]]>([
  ['', false, [4, 2, 1, 3]],
  ['KITE', false, [1, 3]],
  ['sky', false, [3]],
  ['sky', true, [1, 3]],
  ['bc', true, [1, 3]],
  ['volt', true, [2, 3]],
])('the search for "%s", in details: %s', (text, inDetails, ids) => {
  const battery = { manufacturerSerialNumber: '7', batteryTypeMake: 'Volt', batteryTypeModel: 'V', batteryTypeId: 1 };
  const entries: PickerEntry[] = [
    { id: 1, name: 'Kite', item: { make: 'Skyworks', serialNumbers: ['AB', 'CD'] } },
    { id: 2, name: 'cell', item: { batteries: [battery] } },
    { id: 3, name: 'Zed', isSelected: true, item: { batteries: [] } },
    { id: 4, name: null },
  ];
  expect(searchEntries(entries, text, inDetails).map(({ id }) => id)).toEqual(ids);
});

test('RPAs are grouped by workgroup only where the organisation has any', () => {
  const entries = [
    { id: 1, name: 'b', selectedWorkgroupId: 7, workgroupIdList: [7] },
    { id: 2, name: 'c' },
    { id: 3, name: 'A', workgroupIdList: [7, 8] },
  ];
  const groups = (workgroups: { id: number; name: string }[]) =>
    groupEntries('rpa', entries, entries, workgroups).map(({ heading, data }) => [heading, data.map(({ id }) => id)]);
  expect(groups([])).toEqual([[undefined, [1, 2, 3]]]);
  expect(groups([{ id: 7, name: 'North' }])).toEqual([
    ['North', [3, 1]],
    ['Other Workgroups', [2]],
  ]);
});

test.each<[string, PickerEntry, string, string | undefined]>([
  ['rpa', { id: 1, status: 'SERVICEABLE' }, unserviceableRed, 'Unserviceable'],
  ['rpa', { id: 2, status: 'UNDER_MAINTENANCE' }, underMaintenanceYellow, 'Maintenance'],
  ['rpa', { id: 'typed', status: '' }, documentation.defaultControlIconBGColor, undefined],
  ['equipment', { id: 1, status: 'SERVICEABLE' }, rtfColor, 'Serviceable'],
  ['batterySet', { id: 2, item: { status: 'RETIRED', isCompatible: true } }, unserviceableRed, 'Unserviceable'],
  ['batterySet', { id: 3, item: { isCompatible: true } }, rtfColor, undefined],
  ['batterySet', { id: 0, priority: true }, documentation.defaultControlIconColor, undefined],
])('with RPA 1 signed off as unserviceable, the disc of %s %j is %s, in words %s', (kind, entry, colour, label) => {
  const signoffs = [{ rpaId: 1, serviceability: 'UNSERVICEABLE' }];
  expect(getIndicatorStatusColor(kind, entry, signoffs)).toBe(colour);
  expect(getStatusLabel(kind, entry, signoffs)).toBe(label);
});
