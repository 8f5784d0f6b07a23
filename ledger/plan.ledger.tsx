import { explore } from './explore';
import { world } from './plan';

test("the crew's entries in a plan stay until the crew changes them", async () => {
  expect(await explore(world, 2, 60)).toEqual([]);
}, 10_000_000);
