import { isEqual, pick } from 'es-toolkit';
import { put, select } from 'typed-redux-saga';
import { AerowyndError } from '@/core/errors';
import { getAirspaceCheckParameters } from '@/features/airspace/selectors';
import { getDeviceLocation } from '@/features/device/selectors';
import { selectMission } from '@/features/missions/actions/list';
import { updateMissionResultDraftRecords } from '@/features/missions/rules/conversion';
import { isServerId } from '@/features/missions/rules/ids';
import { withoutEdits } from '@/features/missions/rules/merge/submission';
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

/** It stays the open plan after its screen has been left, until another is begun or loaded. */
export const getIsOpenPlan = (state: RootState, missionId?: MissionId | null) =>
  toPlanId(getNewMissionDetails(state)) === missionId;

/**
 * Whether the form of a plan may still open after a wait, in which the server may have given it an id. Another organisation or
 * person begins another plan, and a notification may have led to a mission since `selectedId` was the selected one.
 */
export const getIsFormAwaited = (state: RootState, planId?: MissionId | null, selectedId?: MissionId | null) =>
  getIsOpenPlan(state, getPresentMissionId(state, planId)) &&
  getPresentMissionId(state, selectedId) === getCurrentMissionId(state);

/** The selected organisation stands in where a plan names none. */
export const withOrganisation = (state: RootState, { newMissionDetails, newMissionLocation }: Plan): Plan => {
  const selected = getSelectedOrg(state);
  const organisationId = newMissionDetails.organisationId || (typeof selected === 'number' ? selected : null);
  return {
    newMissionDetails: { ...newMissionDetails, organisationId },
    newMissionLocation: { ...newMissionLocation, organisationId: newMissionLocation.organisationId || organisationId },
  };
};

/** Fails for a draft that has been deleted meanwhile. */
export const getStoredPlan = (state: RootState, missionId: MissionId): Plan => {
  const result = getMissionResultById(state, missionId);
  if (!result?.draftDetails) throw new AerowyndError(`There is no plan of mission ${missionId}`);
  return withOrganisation(state, toOpenPlan(result));
};

export const getSurroundings = (state: RootState, missionId: MissionId): Surroundings => ({
  deviceLocation: getDeviceLocation(state),
  checkRadius: getIsOpenPlan(state, missionId) ? getAirspaceCheckParameters(state)?.radius : undefined,
});

/** A draft under review shows what its approvers see: edits that are held back wait until they have decided. */
export const getShownDraft = (state: RootState, draft: MissionResult): MissionResult => {
  const listed = getMissionById(state, draft.id);
  return listed && draft.submittedElsewhere && getIsPlanReviewed(state, draft.id)
    ? updateMissionResultDraftRecords(listed, withoutEdits(draft))
    : draft;
};

/** Shows in the open plan what a refresh has brought, also where the reply to its start was lost. */
export function* followOffice() {
  const id = toPlanId(yield* select(getNewMissionDetails));
  const held = yield* select(getMissionResultById, id);
  const isPlanned = held?.status === MissionStatus.DRAFT || held?.requestedEnd === 'start';
  if (held?.draftDetails && isServerId(id) && isPlanned) yield* put(renewOpenPlan(yield* select(getShownDraft, held)));
}

const toArea = (location: NewMissionLocation) => pick(location, ['features', 'centralCoordinate', 'derivedFromId']);

/** What the server had of the plan before it gave its copy. */
type Known = { missionDate?: string; location?: NewMissionLocation };

/** Ties the plan to the server's copy if it is the open one. A time or an area that the server has not seen stays. */
export function* tellOpenPlan(mission: DisplayableMission, known: Known) {
  if (!(yield* select(getIsOpenPlan, mission.id))) return;
  const { missionDate } = yield* select(getNewMissionDetails);
  const location = yield* select(getNewMissionLocation);
  const isAreaSent = known.location && isEqual(toArea(known.location), toArea(location));
  const isTimeKnown = Date.parse(missionDate) === Date.parse(known.missionDate ?? '');
  if (yield* select(getScreenIsInPlanning)) yield* put(selectMission(mission.id));
  yield* put(createNewMissionSuccess(isTimeKnown ? mission : { ...mission, missionDate }, true, isAreaSent, true));
}
