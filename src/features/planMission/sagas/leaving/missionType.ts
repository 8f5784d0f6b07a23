import { maxBy } from 'es-toolkit';
import { call, put, select } from 'typed-redux-saga';
import { logException } from '@/core/logging';
import { startMissionTypeSwitching, stopMissionTypeSwitching } from '@/features/asyncState/actions';
import {
  updateInstantMissionAirspaceMessage,
  updateInstantMissionBasedOnStatus,
  updateInstantMissionDetailsError,
} from '@/features/instantMission/actions';
import { getFlownMissionKind, isInstantMission } from '@/features/instantMission/selectors';
import { deleteAllNoticeAcknowledgement } from '@/features/missionDetails/actions/notices';
import { selectMission, updateIsForInstantMission } from '@/features/missions/actions/list';
import { isServerId } from '@/features/missions/rules/ids';
import { toPlanId } from '@/features/missions/rules/moves';
import { getFilterInProgressFromCurrentOrg } from '@/features/missions/selectors/inProgress';
import * as list from '@/features/missions/selectors/list';
import { getInstantMissionResult, getMissionResultById } from '@/features/missions/selectors/results';
import { MissionStatus } from '@/features/missions/types';
import { resetAllNotices } from '@/features/organisations/actions';
import { navigate } from '@/navigation/service/navigation';
import { getScreenIsInPlanning } from '@/navigation/service/routeSelectors';
import type { RootState } from '@/store/rootState';
import { clearUpCurrentPlanningDetails } from '../../actions/draft';
import { ageAnswers } from '../../actions/gate';
import { deleteDraftByUnsavedMissionId } from '../../actions/saving';
import { getAnsweredQuestions, getNewMissionDetails } from '../../selectors';
import { doClearOrgRegisters } from '../registers/doClearOrgRegisters';
import { saveOpenForm } from './saveOpenForm';

const getFirstInProgress = (state: RootState) => getFilterInProgressFromCurrentOrg(state)[0]?.mission;

/**
 * The instant mission that the crew is working on. If the reply to its creation was lost, there is also an empty
 * duplicate, which is older and stays on site.
 */
const getOwnInstantMission = (state: RootState) => {
  const instant = getFilterInProgressFromCurrentOrg(state).filter(({ mission }) => isInstantMission(state, mission));
  const flown = instant.find(({ status }) => status !== MissionStatus.ON_SITE);
  return (flown ?? maxBy(instant, ({ mission: { id } }) => (isServerId(id) ? id : Infinity)))?.mission;
};

/**
 * An instant mission in progress that this device does not run yet. None while a mission from the list is in the air:
 * that one has to land first.
 */
const getMissionToResume = (state: RootState) => {
  if (getFlownMissionKind(state) === 'planned') return undefined;
  const first = getFirstInProgress(state);
  const isAllowed =
    list.getPermissionCanPlanStandardAndInstantMission(state) || list.getPermissionIsForInstantMission(state);
  return isAllowed && !getInstantMissionResult(state) && first && isInstantMission(state, first)
    ? getOwnInstantMission(state)
    : undefined;
};

const getShowsInstantMission = (state: RootState) => {
  const flown = getFlownMissionKind(state);
  if (flown) return flown === 'instant';
  if (
    !list.getPermissionCanPlanStandardAndInstantMission(state) &&
    !list.getCanSwitchToMissionListAndInstantMission(state)
  )
    return list.getPermissionIsForInstantMission(state);
  if (list.getCanPlanBothButNotAPilotAndWithInstantMissionPermission(state)) return true;
  if (list.getCanPlanBothButNotAPilotAndNoInstantMissionPermission(state)) return false;
  const first = getFirstInProgress(state);
  return first ? isInstantMission(state, first) : list.getIsForInstantMission(state);
};

/** Decides whether the home screen shows the instant mission or the list. */
export function* doSetRouteBasedOnPermission() {
  // The pilots' statuses are fetched again. Until they come, an instant mission starts with the old ones.
  const { pilots } = yield* select(getAnsweredQuestions);
  if (pilots && !(yield* select(getScreenIsInPlanning))) yield* put(ageAnswers({ pilots }));
  const resumed = yield* select(getMissionToResume);
  yield* put(updateIsForInstantMission(Boolean(resumed) || (yield* select(getShowsInstantMission))));
  if (resumed) yield* put(updateInstantMissionBasedOnStatus(resumed.id));
}

/** Replaces the open plan, which has been saved, by a new one. */
function* cleanUpRecordBeforeSwitching() {
  const draft = yield* select(getNewMissionDetails);
  const selected = yield* select(list.getSelectedOrg);
  yield* put(clearUpCurrentPlanningDetails(draft.organisationId || (typeof selected === 'number' ? selected : null)));
  yield* put(selectMission(null));
  const id = toPlanId(draft);
  const result = yield* select(getMissionResultById, id);
  const isKept = result && (result.draftDetails || result.status !== MissionStatus.DRAFT);
  if (typeof id === 'string' && !isKept) yield* put(deleteDraftByUnsavedMissionId(id));
}

function* switchTo(route: 'planMission' | 'home', { isInstant = false, keepsAcknowledgements = false }) {
  yield* put(startMissionTypeSwitching());
  try {
    yield* call(saveOpenForm);
    yield* call(() => navigate(route));
    yield* put(updateIsForInstantMission(isInstant));
    yield* put(updateInstantMissionAirspaceMessage(null));
    yield* put(updateInstantMissionDetailsError(null));
    if (!keepsAcknowledgements) yield* put(deleteAllNoticeAcknowledgement());
    yield* put(resetAllNotices());
    yield* call(doClearOrgRegisters);
    yield* call(cleanUpRecordBeforeSwitching);
  } finally {
    yield* put(stopMissionTypeSwitching());
  }
}

export const doSwitchToStandardMission = () => switchTo('planMission', {});
export const doSwitchToInstantMission = () => switchTo('home', { isInstant: true });
export const doSwitchToMissionList = () => switchTo('home', { keepsAcknowledgements: true });

export function* doMonitorClearingUpPlanMissionDetails() {
  const { organisationId } = yield* select(getNewMissionDetails);
  if (organisationId) return;
  const text = `OrgId is set to ${organisationId} while clearing up plan mission details.`;
  yield* call(logException, text, 'SAGA:doMonitorClearingUpPlanMissionDetails');
}
