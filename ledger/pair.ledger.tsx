import { explore } from './explore';
import { BRIDGE_FORMS, DAM_SURVEY, worldOf } from './pair';

test.each([
  ['flights', DAM_SURVEY, 7],
  ['paperwork', BRIDGE_FORMS, 1],
])(
  'two phones and the office leave one true record of the %s',
  async (_, mission, usualRuns) => {
    expect(await explore(worldOf(mission), usualRuns, 7)).toEqual([]);
  },
  10_000_000,
);
