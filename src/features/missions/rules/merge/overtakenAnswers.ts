import { listOvertaken, settleOvertaken } from '@/features/documentation/rules/overtaken';
import type { FormResponse } from '@/features/documentation/types';
import type { MissionResult } from '../../types';

export const listOvertakenAnswers = ({ formResponses, sorties }: MissionResult): FormResponse[] =>
  [formResponses, ...sorties.map((sortie) => sortie.formResponses)].flatMap(listOvertaken);

export const settleOvertakenAnswers = (
  result: MissionResult,
  asked: FormResponse[],
  areOwnKept: boolean,
): MissionResult => {
  const now = areOwnKept ? new Date().toISOString() : undefined;
  return {
    ...result,
    dirty: result.dirty || areOwnKept,
    formResponses: settleOvertaken(result.formResponses, asked, now),
    sorties: result.sorties.map((sortie) => ({
      ...sortie,
      formResponses: settleOvertaken(sortie.formResponses, asked, now),
    })),
  };
};
