import { isEqual, pick } from 'es-toolkit';
import { put, select } from 'typed-redux-saga';
import { AerowyndError } from '@/core/errors';
import { getAirspaceCheckParameters } from '@/features/airspace/selectors';
import { getDeviceLocation } from '@/features/device/selectors';
import { selectMission } from '@/features/missions/actions/list';
import { updateMissionResultDraftRecords } from '@/features/missions/rules/conversion';
import { isServerId } from '@/features/missions/rules/ids';
import { asReplaceable } from '@/features/missions/rules/merge/submission';
import { toPlanId } from '@/features/missions/rules/moves';
import { getMissionById, getSelectedOrg } from '@/features/missions/selectors/list';
import { getMissionResultById, getPresentMissionId } from '@/features/missions/selectors/results';
import { getCurrentMissionId } from '@/features/missions/selectors/selection';
import { type DisplayableMission, type MissionId, type MissionResult, MissionStatus } from '@/features/missions/types';
import { getScreenIsInPlanning } from '@/navigation/service/routeSelectors';
import type { RootState } from '@/store/rootState';
import { renewOpenPlan } from '../../actions/draft';
import { createNewMissionSuccess } from '../../actions/saving';
import type { Surroundings } from '../../rules/commands';
import { type Plan, toOpenPlan } from '../../rules/storedPlan';
import { getIsPlanReviewed, getNewMissionDetails, getNewMissionLocation } from '../../selectors';
import type { NewMissionLocation } from '../../types';

/** Whether this mission's plan is the open one. It stays open after its screen, until another plan is opened. */
export const getIsOpenPlan = (state: RootState, missionId?: MissionId | null) =>
  toPlanId(getNewMissionDetails(state)) === missionId;

/**
 * Whether the form of a plan should still open after a wait. Not if another plan has been begun in the meantime, for
 * example after a change of organisation, nor if a notification has led away from the mission `selectedId`.
 */
export const getIsFormAwaited = (state: RootState, planId?: MissionId | null, selectedId?: MissionId | null) =>
  getIsOpenPlan(state, getPresentMissionId(state, planId)) &&
  getPresentMissionId(state, selectedId) === getCurrentMissionId(state);

/** Adds the selected organisation to a plan that has none. */
export const withOrganisation = (state: RootState, { newMissionDetails, newMissionLocation }: Plan): Plan => {
  const selected = getSelectedOrg(state);
  const organisationId = newMissionDetails.organisationId || (typeof selected === 'number' ? selected : null);
  return {
    newMissionDetails: { ...newMissionDetails, organisationId },
    newMissionLocation: { ...newMissionLocation, organisationId: newMissionLocation.organisationId || organisationId },
  };
};

/** The plan in a mission's working copy. Fails if the draft has been deleted in the meantime. */
export const getStoredPlan = (state: RootState, missionId: MissionId): Plan => {
  const result = getMissionResultById(state, missionId);
  if (!result?.draftDetails) throw new AerowyndError(`There is no plan of mission ${missionId}`);
  return withOrganisation(state, toOpenPlan(result));
};

export const getSurroundings = (state: RootState, missionId: MissionId): Surroundings => ({
  deviceLocation: getDeviceLocation(state),
  checkRadius: getIsOpenPlan(state, missionId) ? getAirspaceCheckParameters(state)?.radius : undefined,
});

/** The draft as the form shows it. During a review it lacks the edits that wait on this device. */
export const getShownDraft = (state: RootState, draft: MissionResult): MissionResult => {
  const listed = getMissionById(state, draft.id);
  return listed && draft.submittedElsewhere && getIsPlanReviewed(state, draft.id)
    ? updateMissionResultDraftRecords(listed, asReplaceable(draft))
    : draft;
};

/** Updates the open plan from its working copy. That includes a plan whose start got no reply. */
export function* updateOpenPlanFromCopy() {
  const id = toPlanId(yield* select(getNewMissionDetails));
  const held = yield* select(getMissionResultById, id);
  const isPlanned = held?.status === MissionStatus.DRAFT || held?.requestedEnd === 'start';
  if (held?.draftDetails && isServerId(id) && isPlanned) yield* put(renewOpenPlan(yield* select(getShownDraft, held)));
}

const toArea = (location: NewMissionLocation) => pick(location, ['features', 'centralCoordinate', 'derivedFromId']);

/** The time and place that the server had for the plan before it sent its copy. */
type Known = { missionDate?: string; location?: NewMissionLocation };

/** Takes over the server's ids and data if the plan is open. A time or area that the server lacks is kept. */
export function* updateOpenPlanFromReply(mission: DisplayableMission, known: Known) {
  if (!(yield* select(getIsOpenPlan, mission.id))) return;
  const { missionDate } = yield* select(getNewMissionDetails);
  const location = yield* select(getNewMissionLocation);
  const isAreaSent = known.location && isEqual(toArea(known.location), toArea(location));
  const isTimeKnown = Date.parse(missionDate) === Date.parse(known.missionDate ?? '');
  if (yield* select(getScreenIsInPlanning)) yield* put(selectMission(mission.id));
  yield* put(createNewMissionSuccess(isTimeKnown ? mission : { ...mission, missionDate }, true, isAreaSent, true));
}
