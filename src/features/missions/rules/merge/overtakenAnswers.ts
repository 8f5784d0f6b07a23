import { listOvertaken, mergeOvertaken, settleOvertaken } from '@/features/documentation/rules/overtaken';
import { toSentAnswers } from '@/features/documentation/rules/unsentAnswers';
import type { FormResponse } from '@/features/documentation/types';
import type { DisplayableMission, MissionResult } from '../../types';
import { findTwin } from '../flights/sortieTwins';
import { isFlownByOthers } from './mergeSorties';

/** The mission's own answers come with its documentation, those of its flights with the mission. */
export const withOvertakenAnswers = <R extends MissionResult>(mission: DisplayableMission, local: R, merged: R): R => {
  const sorties = merged.sorties.map((sortie) => {
    const served = findTwin(mission.sorties, sortie);
    const held = findTwin(local.sorties, sortie);
    // Who has flown a flight has answered for it.
    if (!served || !held || isFlownByOthers(served, held)) return sortie;
    const formResponses = mergeOvertaken(sortie.formResponses, held.formResponses, toSentAnswers(served.formResponses));
    return formResponses === sortie.formResponses ? sortie : { ...sortie, formResponses };
  });
  return sorties.every((sortie, i) => sortie === merged.sorties[i]) ? merged : { ...merged, sorties };
};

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
