import { explore } from './explore';
import { world } from './flight';

test("the crew's entries on a mission stay until the crew changes them", async () => {
  expect(await explore(world, 2, 105)).toEqual([]);
}, 10_000_000);
