import { isEqual, mapValues, omit, partition, pick } from 'es-toolkit';
import { isLater } from '@/features/missions/rules/instants';
import { formResponseKey } from '@/features/missions/rules/missionData';
import type { FormResponse, FormResponsesByStep } from '../types';
import { filterFormResponsesForSync, joinAnswers, withNeedsSync } from './unsentAnswers';

// Two devices may answer one form, neither seeing the other's answer. The server dates an answer by its arrival and keeps the
// newest, so that one which has waited on a device would replace a later one.

const isSameForm = (a: FormResponse, b: FormResponse) =>
  a.formVersionId === b.formVersionId && formResponseKey(a) === formResponseKey(b);

const isSameAnswer = (a: FormResponse, b: FormResponse) =>
  isSameForm(a, b) && isEqual(pick(a, ['completed', 'values']), pick(b, ['completed', 'values']));

/** What others have answered since. An answer from here comes back with a later time. */
const findLater = (own: FormResponse, held: FormResponse[], served: FormResponse[] | undefined) =>
  served?.find(
    (other) =>
      isSameForm(other, own) &&
      [own.submittedTime, own.seenTime].every((time) => isLater(other.submittedTime, time)) &&
      !held.some((one) => isSameAnswer(one, other)),
  );

/** Holds back what waits here for a form that others have answered since. The newest asks the crew which answer is to count. */
export const holdBackOvertaken = (held: FormResponsesByStep, served: FormResponsesByStep): FormResponsesByStep =>
  mapValues(held, (list, step) =>
    list?.map((answer) => {
      const newest = list.find((other) => isSameForm(other, answer)) ?? answer;
      const later = answer.needsSync && findLater(newest, list, served[step]);
      if (!later) return answer;
      const overtakenBy = answer === newest ? later.submittedTime : undefined;
      return { ...withNeedsSync(answer, false), isSuperseded: true as const, overtakenBy };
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

/** The crew's answers count as given once more, now, or the others' stay. `asked` is what it was asked about. */
export const settleOvertaken = (
  responses: FormResponsesByStep,
  asked: FormResponse[],
  now: string | undefined,
): FormResponsesByStep =>
  mapValues(responses, (list) => {
    const [settled, others] = partition(list ?? [], (answer) => asked.some((one) => isEqual(one, answer)));
    if (!now) return list?.map((answer) => (settled.includes(answer) ? omit(answer, ['overtakenBy']) : answer));
    const givenAgain = settled.map(({ overtakenBy, isSuperseded, ...answer }) => ({
      ...answer,
      submittedTime: answer.submittedTime && now,
      seenTime: overtakenBy,
      needsSync: true,
    }));
    return [...givenAgain, ...others];
  });
