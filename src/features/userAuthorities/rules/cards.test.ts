import type { UserAuthority } from '../types';
import { reduceUserAuthorities, type Segment, selectCards, type Tab } from './cards';

const NOW = Date.parse('2026-12-26T00:00:00Z');

const authorities = [
  {
    id: 1,
    name: 'Licence',
    isPrimary: true,
    authorities: [
      { id: 11, identifier: 'A' },
      { id: 12, identifier: 'B', expiryDate: '2026-12-25T23:59:59Z' },
      { id: 13, expiryDate: '2027-12-26T00:00:00Z' },
      { id: 14, identifier: 'D', expiryDate: '' },
    ],
  },
  { id: 2, isPrimary: false, authorities: [{ id: 21, identifier: 'E', expiryDate: 'unknown' }] },
] as UserAuthority[];

test.each<[Tab, Segment, string[]]>([
  ['Current', 'Primary', ['Licence A', 'Licence ', 'Licence D']],
  ['Expired', 'Primary', ['Licence B']],
  ['Current', 'Secondary', [' E']],
  ['Expired', 'Secondary', []],
])('%s and %s', (tab, segment, names) => {
  expect(selectCards(reduceUserAuthorities(authorities), tab, segment, NOW).map(({ name }) => name)).toEqual(names);
});
