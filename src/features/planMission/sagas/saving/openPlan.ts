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
import { getEditedPlan } from '../../selectors/editedPlan';
import { PlanMissionTitles } from '../../types';
import { getHoldsNothing } from '../leaving/getHoldsNothing';
import { updateOpenPlanFromCopy, withOrganisation } from '../opening/openPlans';

export type Request = { startMission?: boolean; workflowVersionId?: number | null; isIncomplete?: boolean };

/** The open plan, as the arguments of the actions that store it. */
const getOpenPlan = (state: RootState, takesFilledIn: boolean) => {
  const { newMissionDetails, newMissionLocation } = withOrganisation(state, getEditedPlan(state, takesFilledIn));
  return [
    newMissionDetails,
    newMissionLocation,
    getPlanMissionJurisdiction(state),
    getPlanMissionRuleset(state),
  ] as const;
};

/** Whether the mission has been started, here or by the office. Its plan may still be open. */
export const getIsPastPlanning = (state: RootState, missionId: MissionId | null) => {
  const status = getMissionResultById(state, missionId)?.status;
  return status !== undefined && status !== MissionStatus.DRAFT;
};

/** Writes the open plan into its working copy, from which it is sent. Returns the id of that copy. */
export function* storeOpenPlan({ workflowVersionId, startMission = false }: Request) {
  if (workflowVersionId !== undefined)
    yield* put(updateGeneralMissionDetails(PlanMissionTitles.TITLE_WORKFLOW, workflowVersionId));
  const id = toPlanId(yield* select(getNewMissionDetails));
  if (!id) throw new AerowyndError('The plan has no id');
  const takesFilledIn = startMission && !(yield* select(getIsPastPlanning, id));
  yield* put(storePlanInMissionResult(...(yield* select(getOpenPlan, takesFilledIn))));
  return id;
}

/** Keeps the crew's edits on the device while the draft is with its approvers. Returns false if there are none. */
export function* holdOpenEdits() {
  if ((yield* select(getCurrentDraftLockStatus)) || (yield* select(getEditedFields)).length === 0) return false;
  const held = yield* select(getMissionResultById, yield* call(storeOpenPlan, {}));
  if (!held || getUnsentPlanFields(held).length === 0) return false;
  yield* put(updateMissionResult({ ...held, submittedElsewhere: 'untold' }));
  yield* call(updateOpenPlanFromCopy);
  return true;
}

/** Saves the plan when the user leaves it. */
export function* doInitiateSaveDraftToMissionResult({ payload }: ReturnType<typeof initiateSaveDraftToMissionResult>) {
  const plan = yield* select(getOpenPlan, false);
  const id = toPlanId(plan[0]);
  if (isServerId(id) && (yield* select(getCurrentDraftLockStatus))) return;
  if (yield* select(getIsPlanReviewed)) {
    yield* call(holdOpenEdits);
    return;
  }
  if (typeof id === 'string' && (yield* select(getHoldsNothing))) {
    yield* put(deleteDraftByUnsavedMissionId(id)); // also removes what the form has stored for it
    return;
  }
  yield* put(payload.withSync ? saveDraftToMissionResult(...plan) : saveDraftToMissionResultWithoutSync(...plan));
}
