import { put, select } from 'typed-redux-saga';
import { AerowyndError } from '@/core/errors';
import { withOrganisation } from '@/features/missionSync/sagas/drafts/plans';
import { isServerId } from '@/features/missions/rules/ids';
import { toPlanId } from '@/features/missions/rules/moves';
import { getMissionResultById } from '@/features/missions/selectors/results';
import { type MissionId, MissionStatus } from '@/features/missions/types';
import type { RootState } from '@/store/rootState';
import { updateGeneralMissionDetails } from '../../actions/draft';
import {
  type initiateSaveDraftToMissionResult,
  saveDraftToMissionResult,
  saveDraftToMissionResultWithoutSync,
  storePlanInMissionResult,
} from '../../actions/saving';
import {
  getCurrentDraftLockStatus,
  getNewMissionDetails,
  getNewMissionLocation,
  getPlanMissionJurisdiction,
  getPlanMissionRuleset,
} from '../../selectors';
import { PlanMissionTitles } from '../../types';

/** As the actions that store it take it. */
const getOpenPlan = (state: RootState) => {
  const open = { newMissionDetails: getNewMissionDetails(state), newMissionLocation: getNewMissionLocation(state) };
  const { newMissionDetails, newMissionLocation } = withOrganisation(state, open);
  return [
    newMissionDetails,
    newMissionLocation,
    getPlanMissionJurisdiction(state),
    getPlanMissionRuleset(state),
  ] as const;
};

/** A plan may be left over from a mission that has been started, here or by the office. */
export const getIsPastPlanning = (state: RootState, missionId: MissionId | null) => {
  const status = getMissionResultById(state, missionId)?.status;
  return status !== undefined && status !== MissionStatus.DRAFT;
};

/** Writes the open plan into its working copy, from which it is sent, and gives that copy's id. */
export function* storeOpenPlan(workflowVersionId?: number | null) {
  if (workflowVersionId !== undefined)
    yield* put(updateGeneralMissionDetails(PlanMissionTitles.TITLE_WORKFLOW, workflowVersionId));
  const plan = yield* select(getOpenPlan);
  const id = toPlanId(plan[0]);
  if (!id) throw new AerowyndError('The plan has no id');
  if (!(yield* select(getIsPastPlanning, id))) yield* put(storePlanInMissionResult(...plan));
  return id;
}

/** The user leaves the plan. */
export function* doInitiateSaveDraftToMissionResult({ payload }: ReturnType<typeof initiateSaveDraftToMissionResult>) {
  const plan = yield* select(getOpenPlan);
  const id = toPlanId(plan[0]);
  if (isServerId(id) && (yield* select(getCurrentDraftLockStatus))) return;
  if (yield* select(getIsPastPlanning, id)) return;
  yield* put(payload.withSync ? saveDraftToMissionResult(...plan) : saveDraftToMissionResultWithoutSync(...plan));
}
