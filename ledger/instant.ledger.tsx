import { explore } from './explore';
import { world } from './instant';

test('what the crew entered on an instant mission stays until the crew changes it', async () => {
  expect(await explore(world, 2, 60)).toEqual([]);
}, 10_000_000);
