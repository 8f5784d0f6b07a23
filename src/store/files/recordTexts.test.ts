import { buildMissions } from '@/testing/builders';
import { toText } from './recordTexts';

test('gives the text of JSON.stringify, also when a record has changed', () => {
  const [first, ...others] = buildMissions(4);
  const state = {
    list: [first, ...others, undefined, null, 5, [1]],
    'a "name"': { date: new Date(0), absent: undefined, empty: {} },
    absent: undefined,
    text: 'é\n',
  };
  const changed = { ...state, list: [{ ...first, name: 'new' }, ...others] };
  for (const depth of [0, 1, 2, 3]) {
    expect(toText(state, depth)).toBe(JSON.stringify(state));
    expect(toText(changed, depth)).toBe(JSON.stringify(changed));
  }
});
