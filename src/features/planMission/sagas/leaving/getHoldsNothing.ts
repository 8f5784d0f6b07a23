import { isEmpty } from 'es-toolkit/compat';
import { getAttachmentList } from '@/features/attachments/selectors';
import { isServerId } from '@/features/missions/rules/ids';
import { toPlanId } from '@/features/missions/rules/moves';
import { getMissionResultById } from '@/features/missions/selectors/results';
import { getPlanMissionState, type RootState } from '@/store/rootState';
import { startFreshDraft } from '../../rules/freshDraft';
import { listDifferences, withoutFields } from '../../rules/storedPlan';
import { INITIAL_NEW_MISSION_LOCATION, type PlanField } from '../../types';

/** Fields that every new plan is given at the start. */
const GIVEN: PlanField[] = ['organisationId', 'missionDate', 'timeZone'];

/** Whether the open plan was never saved and holds only what the form has filled in. */
export const getHoldsNothing = (state: RootState): boolean => {
  const plan = getPlanMissionState(state);
  const id = toPlanId(plan.newMissionDetails);
  const held = getMissionResultById(state, id);
  if (isServerId(id) || held?.draftDetails) return false;
  const work = [held?.formResponses, held?.noticeAcknowledgementList, held?.discussions];
  if (!work.every(isEmpty) || getAttachmentList(state).some(({ entityId }) => entityId === id)) return false;
  // The time zone of the planned place is noted as an edit too, but not chosen by the crew.
  const edited = plan.isTimeZoneGiven ? plan.editedFields : withoutFields(plan.editedFields, ['timeZone']);
  const blank = {
    draftDetails: startFreshDraft(plan.serverTimezone),
    draftLocation: INITIAL_NEW_MISSION_LOCATION,
  };
  const written = listDifferences(blank, {
    draftDetails: plan.newMissionDetails,
    draftLocation: plan.newMissionLocation,
  });
  return edited.length === 0 && withoutFields(written, [...plan.filledInFields, ...GIVEN]).length === 0;
};
