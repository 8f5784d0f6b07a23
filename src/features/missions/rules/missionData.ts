import type { FormResponse } from '@/features/documentation/types';
import type { StoreMissionPayload } from '../actions/run';
import { type MissionResult, MissionStatus } from '../types';
import { toMissionEnd } from './ends';
import { hasMissionEnded } from './status';

/** Identifies a form within its step, together with the entity for which it was answered. */
export const formResponseKey = ({ formId, relatedEntityId, relatedEntityType, localId }: FormResponse) =>
  [formId, relatedEntityId, relatedEntityType, localId].map((part) => part ?? '').join('|');

/** New answers replace the unfinished earlier ones of the same form; finished ones stay beside them. */
export const calculateFinalFormResponses = (
  existing: FormResponse[] | undefined,
  responses: FormResponse[] | undefined,
): FormResponse[] => {
  const added = Array.isArray(responses) ? responses : [];
  const keys = new Set(added.map(formResponseKey));
  const earlier = Array.isArray(existing) ? existing : [];
  return [
    ...added,
    ...earlier.filter((response) => response.completed !== false || !keys.has(formResponseKey(response))),
  ];
};

/** Notes an answer after the mission's end: if the server has that end, it may still lack the answer. */
export const noteAnswerAfterEnd = ({ status, actualEndTime }: MissionResult) =>
  hasMissionEnded(status) ? { knownEndTime: actualEndTime } : {};

/** Whether the new status means that the crew goes on after a completion that has failed. */
export const isReopenedBy = (status: MissionStatus, before: Pick<MissionResult, 'status' | 'isReopened'>) =>
  status === MissionStatus.DONE_FLYING && (before.isReopened || before.status === MissionStatus.COMPLETED);

/** Stores a step's answers together with the mission's new status. */
export const reduceMissionData = <R extends MissionResult>(
  result: R,
  { status, outcome, step, formResponses, missionStep, actualEndTime }: StoreMissionPayload,
): R => ({
  ...result,
  ...(formResponses.length > 0 && noteAnswerAfterEnd(result)),
  status,
  isReopened: isReopenedBy(status, result),
  outcome: outcome ?? result.outcome,
  dirty: true,
  formResponses: {
    ...result.formResponses,
    [step]: calculateFinalFormResponses(result.formResponses[step], formResponses),
  },
  currentStep: step,
  missionStep: missionStep ?? result.missionStep,
  // A form filled after an instant mission's landing, or after any mission's end, does not change that time.
  actualEndTime:
    (actualEndTime && toMissionEnd(result, actualEndTime)) ??
    (status === MissionStatus.DONE_FLYING || hasMissionEnded(status) ? result.actualEndTime : undefined),
});
