import { explore } from './explore';
import { world } from './flight';

test('what the crew entered on a mission stays until the crew changes it', async () => {
  expect(await explore(world, 2, 105)).toEqual([]);
}, 10_000_000);
