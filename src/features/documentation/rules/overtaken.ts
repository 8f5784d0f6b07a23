import { compact, dropRightWhile, isEqual, mapValues, omit, partition, pick, pickBy } from 'es-toolkit';
import { formResponseKey } from '@/features/missions/rules/missionData';
import type { FormResponse, FormResponsesByStep, FormValues } from '../types';
import { filterFormResponsesForSync, joinAnswers, withNeedsSync } from './unsentAnswers';

// Two devices may answer one form, neither seeing the other's answer. The server dates an answer by its arrival and keeps the
// newest, so that one which has waited on a device would replace a later one.

const isSameForm = (a: FormResponse, b: FormResponse) =>
  a.formVersionId === b.formVersionId && formResponseKey(a) === formResponseKey(b);

/** A missing entry says the same as an empty one. */
const withoutBlanks = (values: FormValues) =>
  pickBy(
    mapValues(values ?? {}, (entries) => dropRightWhile(entries ?? [], (entry) => !entry)),
    (entries) => entries.length > 0,
  );

const haveSameValues = (a: FormValues, b: FormValues) => isEqual(withoutBlanks(a), withoutBlanks(b));

const isSameAnswer = (a: FormResponse, b: FormResponse) =>
  a.completed === b.completed && haveSameValues(a.values, b.values);

/** What others have answered, unless it stood in the form when `own` was typed. Times would tell only who was the last to save. */
const findUnseen = (own: FormResponse, served: FormResponse[] | undefined) =>
  served?.find(
    (other) =>
      other.submittedTime &&
      isSameForm(other, own) &&
      !isSameAnswer(other, own) &&
      !own.seenValues?.some((values) => haveSameValues(values, other.values)),
  );

/** Holds back what waits here where others' answer has not been seen. The newest asks the crew which of the two is to count. */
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

/** What counts by now: where others have corrected an answer that had been sent, theirs. */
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

/** Those of a flight stand in one list: `merged` with the server's copy, in which the answer that counts comes first. */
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

/** For a flight that turns out to be this crew's alone: its own answers, without those between which it had to choose. */
export const withoutOvertaking = (responses: FormResponsesByStep): FormResponsesByStep =>
  mapValues(responses, (list) =>
    list?.filter(
      (answer) =>
        answer.needsSync || answer.overtakenBy || !list.some((own) => own.overtakenBy && isSameForm(own, answer)),
    ),
  );

/** The crew's answers count as given once more, now, or the others' stay. `asked` is what it was asked about. */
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
