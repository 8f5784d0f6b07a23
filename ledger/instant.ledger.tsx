import { explore } from './explore';
import { world } from './instant';

test("the crew's entries on an instant mission stay until the crew changes them", async () => {
  expect(await explore(world, 2, 60)).toEqual([]);
}, 10_000_000);
