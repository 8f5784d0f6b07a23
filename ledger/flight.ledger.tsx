import { explore } from './explore';
import { world } from './flight';

test('what the crew entered on a mission stays until the crew changes it', async () => {
  expect(await explore(world, 5, 400)).toEqual([]);
}, 10_000_000);
