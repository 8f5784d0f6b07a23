import { call, delay, fork, join, put, race, select } from 'typed-redux-saga';
import { FeatureFlag } from '@/core/constants/featureFlags';
import * as airspace from '@/features/airspace/actions';
import {
  startOrgDetailsLoading,
  startPlanMissionIsPreparingDraftData,
  stopOrgDetailsLoading,
  stopPlanMissionIsPreparingDraftData,
} from '@/features/asyncState/actions';
import { getOrgDetailsLoadingIds } from '@/features/asyncState/selectors';
import { getNetworkConnected } from '@/features/device/selectors';
import { selectMission } from '@/features/missions/actions/list';
import { findSpecificOrgFeatureFlag } from '@/features/missions/rules/lookups';
import { toPlanId } from '@/features/missions/rules/moves';
import { getOrgUpdatedAt, getSelectedOrg, getSelectedOrgFeatureFlags } from '@/features/missions/selectors/list';
import { getCurrentMissionId } from '@/features/missions/selectors/selection';
import { resetAllNotices } from '@/features/organisations/actions';
import { syncOrgOfOpenedMission } from '@/features/organisations/sagas/current/syncOrgOfOpenedMission';
import { doFetchAdditionalDetails } from '@/features/organisations/sagas/details/doFetchAdditionalDetails';
import { doFetchAllNoticesRecursively } from '@/features/organisations/sagas/details/doFetchAllNoticesRecursively';
import { getCurrentRoute, navigate } from '@/navigation/service/navigation';
import { updateTimezone } from '../actions/draft';
import { updateSyncingInMissionPlanning } from '../actions/saving';
import {
  getCurrentDraftId,
  getNewMissionDetails,
  getPlannedWorkflow,
  getPlanningMissionWorkflowVersionId,
  getTimeZoneOfSavedPlan,
} from '../selectors';
import { getIsFormAwaited } from './opening/openPlans';

/**
 * Milliseconds that the form waits for the organisation's lists if the device has none. They mostly come within that
 * time. If not, the form opens and asks by itself for all that "Fly" needs.
 */
const PATIENCE = 3000;

function* fetchWhatPlanningShows(orgId: number) {
  // The office may have chosen a workflow that is newer than the device's lists. Without it "Fly" would stay disabled.
  const isWorkflowKnown = !(yield* select(getPlanningMissionWorkflowVersionId)) || (yield* select(getPlannedWorkflow));
  if (!isWorkflowKnown) yield* call(syncOrgOfOpenedMission, orgId);
  const flags = yield* select(getSelectedOrgFeatureFlags);
  const has = (flag: FeatureFlag) => findSpecificOrgFeatureFlag(flags, flag);
  if (has(FeatureFlag.WORKGROUPS)) yield* call(doFetchAdditionalDetails, orgId);
  if (has(FeatureFlag.NOTAMS) || has(FeatureFlag.LOTAMS)) yield* call(doFetchAllNoticesRecursively, orgId);
}

function* open() {
  yield* put(airspace.updateAirspaceCheckResult());
  yield* put(airspace.updateAirspaceErrorMessage(null));
  yield* put(updateSyncingInMissionPlanning(false));
  yield* put(updateTimezone(yield* select(getTimeZoneOfSavedPlan)));
  yield* put(airspace.updateAirspaceCheckParameters());
  yield* put(airspace.updateAirspaceFeatures());
  yield* call(() => navigate('planMission'));
}

export function* doNavToMissionPlanningView() {
  yield* put(startOrgDetailsLoading());
  yield* put(startPlanMissionIsPreparingDraftData());
  try {
    const orgId = yield* select(getSelectedOrg);
    const planId = toPlanId(yield* select(getNewMissionDetails));
    if ((yield* select(getCurrentDraftId)) === null) yield* put(selectMission(null));
    const selectedId = yield* select(getCurrentMissionId);
    if (typeof orgId === 'number' && (yield* select(getNetworkConnected))) {
      const fetching = yield* fork(fetchWhatPlanningShows, orgId);
      const isHeld = (yield* select(getOrgUpdatedAt, orgId)) !== null;
      if (!isHeld) yield* race([join(fetching), delay(PATIENCE)]);
    }
    const isAwaited = yield* select(getIsFormAwaited, planId, selectedId);
    // After a double tap the form is already open.
    if (isAwaited && getCurrentRoute()?.name !== 'planMission') yield* call(open);
  } finally {
    yield* put(stopPlanMissionIsPreparingDraftData());
    const selected = yield* select(getSelectedOrg);
    if (!(yield* select(getOrgDetailsLoadingIds)).some((id) => id === selected)) yield* put(stopOrgDetailsLoading());
    yield* put(resetAllNotices());
  }
}
