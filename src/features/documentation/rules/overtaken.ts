import { compact, dropRightWhile, isEqual, mapValues, omit, partition, pick, pickBy } from 'es-toolkit';
import { formResponseKey } from '@/features/missions/rules/missionData';
import type { FormResponse, FormResponsesByStep, FormValues } from '../types';
import { filterFormResponsesForSync, joinAnswers, withNeedsSync } from './unsentAnswers';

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
 * Holds back unsent answers if another device has sent one that the crew has not seen. The newest of them is marked,
 * so that the crew is asked which answer counts.
 */
export const holdBackOvertaken = (held: FormResponsesByStep, served: FormResponsesByStep): FormResponsesByStep =>
  mapValues(held, (list, step) =>
    list?.map((answer) => {
      const newest = list.find((other) => isSameForm(other, answer)) ?? answer;
      const unseen = answer.needsSync && findUnseen(newest, served[step]);
      if (!unseen) return answer;
      const overtakenBy = answer === newest ? unseen.values : undefined;
      return { ...withNeedsSync(answer, false), isSuperseded: true as const, overtakenBy };
    }),
  );

/** Replaces answers that have already been sent with the server's version, in case others have corrected them. */
export const withCorrections = (held: FormResponsesByStep, served: FormResponsesByStep): FormResponsesByStep =>
  mapValues(held, (list, step) =>
    list?.map((answer) => {
      if (answer.needsSync || answer.overtakenBy) return answer;
      const theirs = served[step]?.find((other) => other.submittedTime && isSameForm(other, answer));
      return theirs ? { ...answer, ...pick(theirs, ['values', 'completed', 'submittedTime']) } : answer;
    }),
  );

const only = (responses: FormResponsesByStep, isWanted: (answer: FormResponse) => unknown) =>
  mapValues(responses, (list) => list?.filter(isWanted));

export const listOvertaken = (responses: FormResponsesByStep): FormResponse[] =>
  Object.values(responses).flatMap((list) => list?.filter(({ overtakenBy }) => overtakenBy) ?? []);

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
  const overtaken = only(own, (answer) => answer.overtakenBy);
  return joinAnswers(filterFormResponsesForSync(own), joinAnswers(served, overtaken));
};

/**
 * For a flight that turns out to belong to this crew alone: where the crew was to choose between two answers, its own
 * one counts.
 */
export const withoutOvertaking = (responses: FormResponsesByStep): FormResponsesByStep =>
  mapValues(responses, (list) =>
    list?.filter(
      (answer) =>
        answer.needsSync || answer.overtakenBy || !list.some((own) => own.overtakenBy && isSameForm(own, answer)),
    ),
  );

/**
 * Applies the crew's choice about the answers in `asked`. With `now`, its own answers are sent again as if given at
 * that time. Without `now`, the other device's answers stay.
 */
export const settleOvertaken = (
  responses: FormResponsesByStep,
  asked: FormResponse[],
  now: string | undefined,
): FormResponsesByStep =>
  mapValues(responses, (list) => {
    const [settled, others] = partition(list ?? [], (answer) => asked.some((one) => isEqual(one, answer)));
    if (!now) return list?.map((answer) => (settled.includes(answer) ? omit(answer, ['overtakenBy']) : answer));
    const givenAgain = settled.map((answer) => ({
      ...withNeedsSync(answer, true),
      submittedTime: answer.submittedTime && now,
      seenValues: compact([...(answer.seenValues ?? []), answer.overtakenBy]),
    }));
    return [...givenAgain, ...others];
  });
