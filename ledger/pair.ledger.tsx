import { explore } from './explore';
import { BRIDGE_FORMS, DAM_SURVEY, worldOf } from './pair';

test.each([
  ['flights', DAM_SURVEY],
  ['paperwork', BRIDGE_FORMS],
])(
  'two phones and the office leave one true record of the %s',
  async (_, mission) => {
    expect(await explore(worldOf(mission), 0, 7)).toEqual([]);
  },
  10_000_000,
);
