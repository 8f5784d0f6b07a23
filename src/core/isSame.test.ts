import { isSame } from './isSame';

test.each([
  [{ id: 1, sorties: [{ number: 1 }] }, { sorties: [{ number: 1 }], id: 1 }, true],
  [{ id: 1, sorties: [{ number: 1 }] }, { id: 1, sorties: [{ number: 2 }] }, false],
  [{ id: 1, syncError: undefined }, { id: 1, outcome: 'INCOMPLETE' }, false],
])('%j and %j: the same is %s', (a, b, same) => {
  expect(isSame(a, b)).toBe(same);
  expect(isSame(b, a)).toBe(same);
});
