import { isServerId } from '@/features/missions/rules/ids';
import { toPlanId } from '@/features/missions/rules/moves';
import { getMissionResultById } from '@/features/missions/selectors/results';
import { getPlanMissionState, type RootState } from '@/store/rootState';
import { findMissing, type Plan, putEditsOver, toOpenPlan } from '../rules/storedPlan';
import type { PlanField } from '../types';

const FIELDS_OF_INPUTS: { [input: string]: PlanField | undefined } = {
  height: 'maximumHeight',
  hour: 'missionEstimatedTime',
  minute: 'missionEstimatedTime',
};

/**
 * The open plan as it is stored: of a saved draft, the edits alone over the newest copy that the device holds. A text that is
 * no number takes the place of none.
 */
export const getEditedPlan = (state: RootState, takesFilledIn = false): Plan => {
  const { newMissionDetails: draftDetails, newMissionLocation: draftLocation, ...edits } = getPlanMissionState(state);
  const id = toPlanId(draftDetails);
  const result = isServerId(id) ? getMissionResultById(state, id) : undefined;
  const held = result?.cutOffDraft ?? result;
  const open = { draftDetails, draftLocation };
  if (!held?.draftDetails) return toOpenPlan(open);
  const filledIn = takesFilledIn ? findMissing(held, edits.filledInFields) : [];
  const unclear = edits.unclearInputs.map((input) => FIELDS_OF_INPUTS[input]);
  const edited = edits.editedFields.filter((field) => !unclear.includes(field));
  return toOpenPlan(putEditsOver(held, open, [...edited, ...filledIn]));
};
