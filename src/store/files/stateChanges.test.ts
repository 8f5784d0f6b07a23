import { createRandom } from '@/testing/replay/random';
import { findChanges, NO_CHANGES, withChanges } from './stateChanges';

const throughText = <T>(value: T): T => JSON.parse(JSON.stringify(value));

test('whatever is changed, added, moved or removed, the changes lead from the old state to the new one', () => {
  const { pick, chance } = createRandom(1);
  const make = (depth: number): unknown => {
    if (depth === 0 || chance(0.2)) return pick([0, 1, 'a', '', null, undefined, false]);
    const parts = Array.from({ length: pick([0, 2, 4]) }, () => make(depth - 1));
    return chance(0.5)
      ? parts
      : Object.fromEntries(parts.map((part) => [pick(['id', 'value', 'fields', 'from']), part]));
  };
  const change = (value: unknown): unknown => {
    if (chance(0.3)) return value;
    if (chance(0.1) || typeof value !== 'object' || !value) return make(2);
    if (!Array.isArray(value)) {
      const kept = Object.entries(value).filter(() => chance(0.8));
      return { added: make(1), ...Object.fromEntries(kept.map(([name, field]) => [name, change(field)])) };
    }
    const entries = value.flatMap((entry) =>
      pick([[], [entry, entry], [make(1), entry], [change(entry)], [change(entry)]]),
    );
    return chance(0.2) ? entries.reverse() : entries;
  };

  for (let run = 0; run < 2000; run++) {
    const old = { list: make(4) };
    const next = { list: change(old.list) };
    expect(withChanges(throughText(old), throughText(findChanges(old, next) ?? NO_CHANGES))).toStrictEqual(
      throughText(next),
    );
  }
});

test('a change deep in a long record is written without the record, wherever that has moved', () => {
  const samples = Array.from({ length: 10_000 }, (_, time) => ({ time }));
  const other = { id: 1 };
  const changes = findChanges(
    [{ id: 2, flights: [{ samples }] }, other],
    [other, { id: 2, flights: [{ samples: [...samples, { time: -1 }] }] }],
  );
  expect(JSON.stringify(changes).length).toBeLessThan(300);
});
