import { listOvertaken, preferOwn, preferTheirs } from '@/features/documentation/rules/overtaken';
import type { FormResponse, FormResponsesByStep } from '@/features/documentation/types';
import type { MissionResult } from '../../types';

export const listOvertakenAnswers = ({ formResponses, sorties }: MissionResult): FormResponse[] =>
  [formResponses, ...sorties.map((sortie) => sortie.formResponses)].flatMap(listOvertaken);

export const settleOvertakenAnswers = (
  result: MissionResult,
  asked: FormResponse[],
  areOwnKept: boolean,
): MissionResult => {
  const now = new Date().toISOString();
  const settle = (responses: FormResponsesByStep) =>
    areOwnKept ? preferOwn(responses, asked, now) : preferTheirs(responses, asked);
  return {
    ...result,
    dirty: result.dirty || areOwnKept,
    formResponses: settle(result.formResponses),
    sorties: result.sorties.map((sortie) => ({ ...sortie, formResponses: settle(sortie.formResponses) })),
  };
};
