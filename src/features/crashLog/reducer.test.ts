import { loginUserSuccess } from '@/features/login/actions';
import type { AuthenticatedUser } from '@/features/login/types';
import { recordCrash } from './actions';
import { crashLogReducer as reduce } from './reducer';
import { type CrashLogState, type CrashReport, initialCrashLogState } from './types';

const crash = (fields: Partial<CrashReport>) =>
  recordCrash({ boundary: 'card', message: 'No map', occurredAt: '2026-12-26T08:00:00Z', client: 'Orvane', ...fields });
const signIn = (id: number) => loginUserSuccess({ id } as AuthenticatedUser);
const after = (...actions: Parameters<typeof reduce>[1][]) =>
  actions.reduce<CrashLogState>(reduce, initialCrashLogState).crashes;

test('a repeated crash is stored once; the ten newest crashes are kept, with shortened stacks', () => {
  const mission = crash({ missionId: 1 });
  expect(after(mission, mission)).toHaveLength(1);
  expect(after(mission, crash({ missionId: 2 }), mission)).toHaveLength(3);

  const many = after(...Array.from({ length: 11 }, (_, i) => crash({ message: `${i}`, stack: 'x'.repeat(3995 + i) })));
  expect(many.map(({ message }) => message)).toEqual(['10', '9', '8', '7', '6', '5', '4', '3', '2', '1']);
  expect(many[5]?.stack).toBe('x'.repeat(4000));
  expect(many[4]?.stack).toBe(`${'x'.repeat(4000)}…`);
});

test('the log belongs to the first user who signs in, and is emptied for the next one', () => {
  expect(after(crash({}), signIn(1), signIn(1))).toHaveLength(1);
  expect(after(crash({}), signIn(1), signIn(2))).toHaveLength(0);
});
