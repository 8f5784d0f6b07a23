import { isServerId } from '@/features/missions/rules/ids';
import { toPlanId } from '@/features/missions/rules/moves';
import { getMissionResultById } from '@/features/missions/selectors/results';
import { getPlanMissionState, type RootState } from '@/store/rootState';
import { applyEdits, listStillEmpty, type Plan, toOpenPlan } from '../rules/storedPlan';

/** The open plan as it will be stored: for a saved draft, the newest copy on the device with only the edits. */
export const getEditedPlan = (state: RootState, takesFilledIn = false): Plan => {
  const { newMissionDetails: draftDetails, newMissionLocation: draftLocation, ...edits } = getPlanMissionState(state);
  const id = toPlanId(draftDetails);
  const result = isServerId(id) ? getMissionResultById(state, id) : undefined;
  const held = result?.cutOffDraft ?? result;
  const open = { draftDetails, draftLocation };
  if (!held?.draftDetails) return toOpenPlan(open);
  const filledIn = takesFilledIn ? listStillEmpty(held, edits.filledInFields) : [];
  return toOpenPlan(applyEdits(held, open, [...edits.editedFields, ...filledIn]));
};
