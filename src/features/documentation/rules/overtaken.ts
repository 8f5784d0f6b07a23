import { compact, dropRightWhile, isEqual, mapValues, omit, partition, pick, pickBy } from 'es-toolkit';
import { formResponseKey } from '@/features/missions/rules/missionData';
import type { FormResponse, FormResponsesByStep, FormValues } from '../types';
import { joinAnswers, withNeedsSync } from './unsentAnswers';

// Two devices may answer the same form without seeing each other's answer. The server keeps the answer that arrives
// last. So an answer that has waited on one device could replace a newer one from the other.

const isSameForm = (a: FormResponse, b: FormResponse) =>
  a.formVersionId === b.formVersionId && formResponseKey(a) === formResponseKey(b);

/** Removes empty answers, so that they compare as equal to missing ones. */
const withoutBlanks = (values: FormValues) =>
  pickBy(
    mapValues(values ?? {}, (entries) => dropRightWhile(entries ?? [], (entry) => !entry)),
    (entries) => entries.length > 0,
  );

const haveSameValues = (a: FormValues, b: FormValues) => isEqual(withoutBlanks(a), withoutBlanks(b));

const isSameAnswer = (a: FormResponse, b: FormResponse) =>
  a.completed === b.completed && haveSameValues(a.values, b.values);

/**
 * Finds another device's answer that the crew had not seen when it typed `own`. Comparing the times would only show
 * who saved last.
 */
const findUnseen = (own: FormResponse, served: FormResponse[] | undefined) =>
  served?.find(
    (other) =>
      other.submittedTime &&
      isSameForm(other, own) &&
      !isSameAnswer(other, own) &&
      !own.seenValues?.some((values) => haveSameValues(values, other.values)),
  );

/**
 * An answer that is `overtaken` is held back until the crew has chosen between it and another device's. A `settled`
 * one has been sent, or another answer has taken its place.
 */
const stateOf = ({ needsSync, overtakenBy }: FormResponse) =>
  needsSync ? 'unsent' : overtakenBy ? 'overtaken' : 'settled';

const only = (responses: FormResponsesByStep, state: ReturnType<typeof stateOf>) =>
  mapValues(responses, (list) => list?.filter((answer) => stateOf(answer) === state));

export const listOvertaken = (responses: FormResponsesByStep): FormResponse[] =>
  Object.values(only(responses, 'overtaken')).flatMap((list) => list ?? []);

/**
 * Holds back unsent answers if another device has sent one that the crew has not seen. Only the newest, which comes
 * first in the list, becomes `overtaken`, so that the crew is asked once.
 */
export const holdBackOvertaken = (held: FormResponsesByStep, served: FormResponsesByStep): FormResponsesByStep =>
  mapValues(held, (list, step) =>
    list?.map((answer) => {
      if (stateOf(answer) !== 'unsent') return answer;
      const newest = list.find((other) => isSameForm(other, answer)) ?? answer;
      const unseen = findUnseen(newest, served[step]);
      if (!unseen) return answer;
      const overtakenBy = answer === newest ? unseen.values : undefined;
      return { ...answer, needsSync: false, isSuperseded: true as const, overtakenBy };
    }),
  );

/** Replaces settled answers with the server's version, in case others have corrected them. */
export const withCorrections = (held: FormResponsesByStep, served: FormResponsesByStep): FormResponsesByStep =>
  mapValues(held, (list, step) =>
    list?.map((answer) => {
      if (stateOf(answer) !== 'settled') return answer;
      const theirs = served[step]?.find((other) => other.submittedTime && isSameForm(other, answer));
      return theirs ? { ...answer, ...pick(theirs, ['values', 'completed', 'submittedTime']) } : answer;
    }),
  );

/**
 * Holds back the overtaken answers of a flight. `merged` contains its own answers and the server's in one list, in
 * which the answer that counts comes first.
 */
export const mergeOvertaken = (
  merged: FormResponsesByStep,
  held: FormResponsesByStep,
  served: FormResponsesByStep,
): FormResponsesByStep => {
  const own = holdBackOvertaken(held, served);
  if (listOvertaken(own).length === 0) return merged;
  return joinAnswers(only(own, 'unsent'), joinAnswers(served, only(own, 'overtaken')));
};

/** Removes another device's answer wherever the crew would have to choose between it and its own. */
export const withoutTheirs = (responses: FormResponsesByStep): FormResponsesByStep =>
  mapValues(responses, (list) => {
    const overtaken = list?.filter((answer) => stateOf(answer) === 'overtaken');
    const isTheirs = (answer: FormResponse) =>
      stateOf(answer) === 'settled' && overtaken?.some((own) => isSameForm(own, answer));
    return list?.filter((answer) => !isTheirs(answer));
  });

const isOneOf = (asked: FormResponse[]) => (answer: FormResponse) => asked.some((one) => isEqual(one, answer));

/** Sends the `asked` answers of this crew again, as if given at the time `now`. */
export const preferOwn = (responses: FormResponsesByStep, asked: FormResponse[], now: string): FormResponsesByStep =>
  mapValues(responses, (list) => {
    const [own, others] = partition(list ?? [], isOneOf(asked));
    const givenAgain = own.map((answer) => ({
      ...withNeedsSync(answer, true),
      submittedTime: answer.submittedTime && now,
      seenValues: compact([...(answer.seenValues ?? []), answer.overtakenBy]),
    }));
    return [...givenAgain, ...others];
  });

/** Lets the other device's answers count instead of the `asked` ones of this crew. */
export const preferTheirs = (responses: FormResponsesByStep, asked: FormResponse[]): FormResponsesByStep =>
  mapValues(responses, (list) =>
    list?.map((answer) => (isOneOf(asked)(answer) ? omit(answer, ['overtakenBy']) : answer)),
  );
