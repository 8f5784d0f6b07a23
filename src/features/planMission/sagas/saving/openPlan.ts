import { call, put, select } from 'typed-redux-saga';
import { AerowyndError } from '@/core/errors';
import { updateMissionResult } from '@/features/missions/actions/copies';
import { isServerId } from '@/features/missions/rules/ids';
import { toPlanId } from '@/features/missions/rules/moves';
import { getMissionResultById } from '@/features/missions/selectors/results';
import { type MissionId, MissionStatus } from '@/features/missions/types';
import type { RootState } from '@/store/rootState';
import { updateGeneralMissionDetails } from '../../actions/draft';
import {
  deleteDraftByUnsavedMissionId,
  type initiateSaveDraftToMissionResult,
  saveDraftToMissionResult,
  saveDraftToMissionResultWithoutSync,
  storePlanInMissionResult,
} from '../../actions/saving';
import { getUnsentPlanFields } from '../../rules/storedPlan';
import {
  getCurrentDraftLockStatus,
  getEditedFields,
  getIsPlanReviewed,
  getNewMissionDetails,
  getPlanMissionJurisdiction,
  getPlanMissionRuleset,
} from '../../selectors';
import { getEditedPlan } from '../../service/getEditedPlan';
import { PlanMissionTitles } from '../../types';
import { getHoldsNothing } from '../leaving/getHoldsNothing';
import { followOffice, withOrganisation } from '../opening/openPlans';

export type Request = { startMission?: boolean; workflowVersionId?: number | null; isIncomplete?: boolean };

/** As the actions that store it take it. */
const getOpenPlan = (state: RootState, takesFilledIn: boolean) => {
  const { newMissionDetails, newMissionLocation } = withOrganisation(state, getEditedPlan(state, takesFilledIn));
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
export function* storeOpenPlan({ workflowVersionId, startMission = false }: Request) {
  if (workflowVersionId !== undefined)
    yield* put(updateGeneralMissionDetails(PlanMissionTitles.TITLE_WORKFLOW, workflowVersionId));
  const id = toPlanId(yield* select(getNewMissionDetails));
  if (!id) throw new AerowyndError('The plan has no id');
  const takesFilledIn = startMission && !(yield* select(getIsPastPlanning, id));
  yield* put(storePlanInMissionResult(...(yield* select(getOpenPlan, takesFilledIn))));
  return id;
}

/** The draft lies before its approvers: what has been edited, if anything, waits on the device, and the user is told. */
export function* holdOpenEdits() {
  if ((yield* select(getCurrentDraftLockStatus)) || (yield* select(getEditedFields)).length === 0) return false;
  const held = yield* select(getMissionResultById, yield* call(storeOpenPlan, {}));
  if (!held || getUnsentPlanFields(held).length === 0) return false;
  yield* put(updateMissionResult({ ...held, submittedElsewhere: 'untold' }));
  yield* call(followOffice);
  return true;
}

/** The user leaves the plan. */
export function* doInitiateSaveDraftToMissionResult({ payload }: ReturnType<typeof initiateSaveDraftToMissionResult>) {
  const plan = yield* select(getOpenPlan, false);
  const id = toPlanId(plan[0]);
  if (isServerId(id) && (yield* select(getCurrentDraftLockStatus))) return;
  if (yield* select(getIsPlanReviewed)) {
    yield* call(holdOpenEdits);
    return;
  }
  if (typeof id === 'string' && (yield* select(getHoldsNothing))) {
    yield* put(deleteDraftByUnsavedMissionId(id)); // with what the form has stored of it
    return;
  }
  yield* put(payload.withSync ? saveDraftToMissionResult(...plan) : saveDraftToMissionResultWithoutSync(...plan));
}
