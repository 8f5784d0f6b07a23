import { explore } from './explore';
import { world } from './plan';

test('what the crew entered in a plan stays until the crew changes it', async () => {
  expect(await explore(world, 2, 60)).toEqual([]);
}, 10_000_000);
