import { writeSync } from 'node:fs';
import { isEmptyObject, isEqual, orderBy } from 'es-toolkit';
import { createRandom } from '@/testing/replay/random';

/** `variant` decides what is chosen, so that a step does the same when others are left out. */
export type Step = { name: string; variant: number };

/** A step that was played. Even if it could not be done, it may have pressed something. */
type Played = Step & { isDone: boolean; did?: string };

/** A step whose variant may be random. */
type Way = Pick<Step, 'name'> & Partial<Step>;

export type Field<Sent> = {
  /**
   * Changes the field as a person does. Returns false if that is not possible now, and the new value if the app does
   * not show it yet.
   */
  set: (variant: number) => Promise<boolean | { entered: unknown }>;
  /** The value in the app; undefined while the app does not show it. */
  held: () => unknown;
  /** The value in the server's record. */
  sent?: (record: Sent) => unknown;
  /** Other fields that this change may change too. */
  brings?: readonly string[];
};

/** Returns false if it cannot be done now. A text says what was done. */
type Action = (variant: number) => unknown;

/** A value that differs from the one that people have entered. */
export type Difference = { field: string; was: unknown; is: unknown };

export type World<Sent> = {
  fields: Record<string, Field<Sent>>;
  /** Other things that people do. None of them may change a field. */
  actions: Record<string, Action>;
  /** Brings the work to its next stage, if it has several. */
  goOn?: Action;
  /**
   * The steps of an ordinary day, in order. A walk begins with some of them, so that the late stages are reached too.
   */
  road?: readonly Way[];
  begin: () => Promise<void>;
  /** Lets the app send everything, and returns the server's record. */
  finish: () => Promise<Sent | undefined>;
  /** Returns other faults in that record. */
  audit?: (record: Sent) => Difference[];
};

export type Fault = Difference & { by: string };

const END = 'the end';
const kindOf = ({ field, by }: Fault) => `${field} changed by ${by}`;

/** The number of times that each step could be done. */
export const done: Record<string, number> = {};

/** The steps to play. After each one it is told whether that could be done. */
type Course = Iterable<Step, void, boolean>;

/**
 * Plays the steps, up to the fault `wanted` if there is one. Returns them, and every field that has changed although
 * nobody changed it.
 */
const play = async <Sent>(world: World<Sent>, steps: Course, wanted?: Fault) => {
  const { fields, actions, begin, finish, goOn } = world;
  const ledger = new Map<string, unknown>();
  const played: Played[] = [];
  const faults: (Fault & { after: number })[] = [];
  const compare = (by: string, read: (field: Field<Sent>) => unknown) => {
    for (const [field, was] of ledger) {
      const is = read(fields[field] as Field<Sent>);
      if (is === undefined || isEqual(is, was)) continue;
      faults.push({ field, by, was, is, after: played.length });
      ledger.set(field, is);
    }
  };
  const isFound = () => wanted && faults.some((fault) => kindOf(fault) === kindOf(wanted));

  await begin();
  const course = steps[Symbol.iterator]();
  let isDone = true;
  for (let turn = course.next(isDone); !turn.done; turn = course.next(isDone)) {
    const step = turn.value;
    const { name, variant } = step;
    const field = fields[name];
    const outcome = await (field?.set ?? actions[name] ?? goOn)?.(variant);
    isDone = outcome !== false;
    played.push({ ...step, isDone, ...(typeof outcome === 'string' && { did: outcome }) });
    if (!isDone) continue;
    done[name] = (done[name] ?? 0) + 1;
    for (const changed of field ? [name, ...(field.brings ?? [])] : []) ledger.delete(changed);
    compare(name, ({ held }) => held());
    if (isFound()) return { faults, played };
    const { entered = field?.held() } = Object(outcome) as { entered?: unknown };
    if (field && entered !== undefined) ledger.set(name, entered);
  }
  if (wanted && wanted.by !== END) return { faults, played };
  const record = await finish();
  compare(END, ({ held }) => held());
  if (record) compare(END, ({ sent }) => sent?.(record));
  else faults.push({ field: 'record', by: END, was: 'one', is: 'none or several', after: played.length });
  for (const difference of (record && world.audit?.(record)) ?? [])
    faults.push({ ...difference, by: END, after: played.length });
  return { faults, played };
};

/** Finds the smallest number of steps that still shows the fault. */
const shrink = async <Sent>(world: World<Sent>, steps: readonly Played[], found: Fault) => {
  let [shortest, fault]: [readonly Played[], Fault] = [steps, found];
  const shows = async (fewer: readonly Step[]) => {
    const { faults, played } = await play(world, fewer, found);
    const again = faults.find((one) => kindOf(one) === kindOf(found));
    if (again) [shortest, fault] = [played, again];
    return again !== undefined;
  };
  if (!(await shows(steps.filter(({ isDone }) => isDone))) && !(await shows(steps)))
    return { ...found, steps: 'only the whole walk shows it' };
  for (let size = Math.ceil(shortest.length / 2); size >= 1; size = size > 1 ? Math.ceil(size / 2) : 0)
    for (let at = 0; at < shortest.length; )
      if (!(await shows(shortest.filter((_, index) => index < at || index >= at + size)))) at += size;
  return { ...fault, steps: shortest.map(({ name, variant, did = '' }) => `${name} ${variant} ${did}`.trim()) };
};

/**
 * Chooses the steps at random. If one cannot be done at the moment, another of its kind is tried. Steps that have been
 * done often are chosen less, so that the work makes progress.
 */
function* draw<Sent>({ fields, actions, goOn, road = [] }: World<Sent>, seed: number, length: number): Course {
  const { next } = createRandom(seed);
  const turns: Record<string, number> = {};
  const drawKind = () => {
    const part = next();
    if (isEmptyObject(fields)) return goOn && part < 0.6 ? { 'go on': goOn } : actions;
    if (part < 0.2) return actions;
    return goOn && part < 0.5 ? { 'go on': goOn } : fields;
  };
  const begun = road.slice(0, next() * (road.length + 1));
  for (let i = 0; i < length; i++) {
    const way = begun[i];
    const drawn = Object.keys(drawKind()).map((name) => ({ name, at: (turns[name] ?? 0) + 3 * next() }));
    const choices: Way[] = way ? [way] : orderBy(drawn, ['at'], ['asc']);
    for (const { name, variant = Math.floor(next() * 1000) } of choices) {
      if (!(yield { name, variant })) continue;
      turns[name] = (turns[name] ?? 0) + 1;
      break;
    }
  }
}

/** Prints at once, because a long exploration may be interrupted. */
const say = (text: string) => writeSync(1, `${text}\n`);

/** Plays a walk for each of several seeds. Returns each kind of fault once, with its seed and the fewest steps. */
export const explore = async <Sent>(world: World<Sent>, usualRuns: number, length: number) => {
  const first = Number(process.env.LEDGER_SEED ?? 1);
  const runs = Number(process.env.LEDGER_RUNS ?? usualRuns);
  const known = new Map<string, object>();
  for (let seed = first; seed < first + runs; seed++) {
    const { faults, played } = await play(world, draw(world, seed, length));
    for (const { after, ...fault } of faults) {
      if (known.has(kindOf(fault))) continue;
      say(`seed ${seed}: ${JSON.stringify(fault)}`);
      const shown = { seed, ...(await shrink(world, played.slice(0, after), fault)) };
      known.set(kindOf(fault), shown);
      say(JSON.stringify(shown));
    }
    if (seed % 5 === 0) say(`seed ${seed} done: ${JSON.stringify(done)}`);
  }
  return [...known.values()];
};
