import { explore } from './explore';
import { world } from './instant';

test('what the crew entered on an instant mission stays until the crew changes it', async () => {
  expect(await explore(world, 5, 150)).toEqual([]);
}, 10_000_000);
