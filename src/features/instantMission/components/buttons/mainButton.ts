import {
  getInstantMissionAirspaceCheckLoading,
  getInstantMissionLoading,
  getMissionDetailsFetchNoticeLoading,
  getPlanMissionLoadingRegisters,
} from '@/features/asyncState/selectors';
import { isComplete } from '@/features/documentation/rules/progress';
import { getInstantMissionResult, getLocalNoticeAcknowledgementList } from '@/features/missions/selectors/results';
import { MissionStatus } from '@/features/missions/types';
import { getCurrentMissionNotices } from '@/features/notices/selectors';
import {
  getRegisterStatusAllowedToFly,
  getWorstEnforcementOutcome,
} from '@/features/planMission/rules/registerStatuses';
import { getPersonnelMissionRegisterStatuses } from '@/features/planMission/selectors';
import type { RootState } from '@/store/rootState';
import { candidatesBeforeFlying, candidatesBeforeStart, validateNoticeState } from '../../rules/screen/notices';
import { getStepKey } from '../../rules/screen/steps';
import * as screen from '../selectors';

/** What the screen knows and the store does not. */
type Facts = { hasValidLocation: boolean; hasRecentCheck: boolean };

const isDocumented = (state: RootState, step: 'preMissionDocumentation' | 'postMissionDocumentation') => {
  const progress = screen.getRunningDocumentation(state)?.[step].calculatedProgress;
  return Boolean(progress && isComplete(progress));
};

const isStepReady = (state: RootState, { hasValidLocation, hasRecentCheck }: Facts) => {
  switch (getStepKey(getInstantMissionResult(state))) {
    case 'initial':
      return hasValidLocation && hasRecentCheck && !getInstantMissionAirspaceCheckLoading(state);
    case 'pre_mission':
      return hasValidLocation && isDocumented(state, 'preMissionDocumentation');
    case 'post_mission':
      return isDocumented(state, 'postMissionDocumentation');
    default:
      return true;
  }
};

const getCandidates = (state: RootState) => {
  const running = getInstantMissionResult(state);
  if (!running) return candidatesBeforeStart(screen.getNoticesBeforeStart(state));
  if (!screen.getIsPreMission(state)) return [];
  return candidatesBeforeFlying(getCurrentMissionNotices(state), {
    personId: screen.getUserId(state),
    acknowledgements: getLocalNoticeAcknowledgementList(state, running.id),
  });
};

const doNoticesAllow = (state: RootState) =>
  !screen.getHasLotams(state) ||
  (!getMissionDetailsFetchNoticeLoading(state) && validateNoticeState(getCandidates(state)));

const doRegistersAllow = (state: RootState) => {
  const userId = screen.getUserId(state);
  const outcome = getWorstEnforcementOutcome(userId ? [userId] : [], getPersonnelMissionRegisterStatuses(state));
  // Each refresh of the organisations clears the statuses, and after the start none is fetched.
  if (!outcome && !screen.getIsRunning(state) && getPlanMissionLoadingRegisters(state)) return false;
  return getRegisterStatusAllowedToFly(outcome).value;
};

export const getIsMainButtonEnabled = (state: RootState, facts: Facts): boolean =>
  screen.getIsSetUp(state) &&
  screen.getRunningStatus(state) !== MissionStatus.CANCELLED &&
  !screen.getIsBusyElsewhere(state) &&
  !getInstantMissionLoading(state) &&
  isStepReady(state, facts) &&
  doNoticesAllow(state) &&
  doRegistersAllow(state);
