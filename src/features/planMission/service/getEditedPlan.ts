import { isServerId } from '@/features/missions/rules/ids';
import { toPlanId } from '@/features/missions/rules/moves';
import { getMissionResultById } from '@/features/missions/selectors/results';
import { getPlanMissionState, type RootState } from '@/store/rootState';
import { type Plan, putOver, toOpenPlan } from '../rules/storedPlan';

/** The open plan as it is stored: of a saved draft, the edits alone over the newest copy that the device holds. */
export const getEditedPlan = (state: RootState, takesFilledIn = false): Plan => {
  const { newMissionDetails: draftDetails, newMissionLocation: draftLocation, ...edits } = getPlanMissionState(state);
  const id = toPlanId(draftDetails);
  const held = isServerId(id) ? getMissionResultById(state, id) : undefined;
  const fields = takesFilledIn ? [...edits.editedFields, ...edits.filledInFields] : edits.editedFields;
  const open = { draftDetails, draftLocation };
  return toOpenPlan(held?.draftDetails ? putOver(held, open, fields) : open);
};
