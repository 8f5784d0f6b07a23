import { getInstantMissionAirspaceCheckLoading, getInstantMissionLoading } from '@/features/asyncState/selectors';
import { isComplete } from '@/features/documentation/rules/progress';
import { getInstantMissionResult, getLocalNoticeAcknowledgementList } from '@/features/missions/selectors/results';
import { MissionStatus } from '@/features/missions/types';
import { getCurrentMissionNotices } from '@/features/notices/selectors';
import {
  getRegisterStatusAllowedToFly,
  getWorstEnforcementOutcome,
} from '@/features/planMission/rules/registerStatuses';
import type { RootState } from '@/store/rootState';
import { candidatesBeforeFlying, candidatesBeforeStart, validateNoticeState } from '../../rules/screen/notices';
import { getStepKey } from '../../rules/screen/stepContent';
import * as screen from '../selectors';

/** Facts that the screen knows and the store does not. */
type Facts = { hasValidLocation: boolean; hasRecentCheck: boolean; isCheckLate: boolean };

const isDocumented = (state: RootState, step: 'preMissionDocumentation' | 'postMissionDocumentation') => {
  const progress = screen.getRunningDocumentation(state)?.[step].calculatedProgress;
  return Boolean(progress && isComplete(progress));
};

const isStepReady = (state: RootState, { hasValidLocation, hasRecentCheck, isCheckLate }: Facts) => {
  switch (getStepKey(getInstantMissionResult(state))) {
    case 'initial':
      return hasValidLocation && hasRecentCheck && (isCheckLate || !getInstantMissionAirspaceCheckLoading(state));
    case 'pre_mission':
      // A crew that has moved on needs a new check, which also brings the notices of the new place.
      return hasValidLocation && hasRecentCheck && isDocumented(state, 'preMissionDocumentation');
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
  return candidatesBeforeFlying(getCurrentMissionNotices(state), getLocalNoticeAcknowledgementList(state, running.id));
};

const doNoticesAllow = (state: RootState) => {
  if (!screen.getHasLotams(state)) return true;
  if (screen.getIsPreMission(state) && screen.getForbiddingNotices(state).length > 0) return false;
  return !screen.getAwaitsInstantNotices(state) && validateNoticeState(getCandidates(state));
};

const doRegistersAllow = (state: RootState) => {
  const userId = screen.getUserId(state);
  const outcome = getWorstEnforcementOutcome(userId ? [userId] : [], screen.getPilotStatuses(state));
  return !screen.getAwaitsInstantPilots(state) && getRegisterStatusAllowedToFly(outcome).value;
};

const mayStep = (state: RootState, facts: Facts) =>
  screen.getIsSetUp(state) &&
  screen.getRunningStatus(state) !== MissionStatus.CANCELLED &&
  !screen.getIsBusyElsewhere(state) &&
  isStepReady(state, facts) &&
  doNoticesAllow(state) &&
  doRegistersAllow(state);

/** Whether a flight can be ended or completed. Changes of notices, registers or settings never prevent that. */
const mayEnd = (state: RootState, facts: Facts) => {
  const status = screen.getRunningStatus(state);
  return status === MissionStatus.FLYING || (status === MissionStatus.DONE_FLYING && isStepReady(state, facts));
};

export const getIsMainButtonEnabled = (state: RootState, facts: Facts): boolean =>
  !getInstantMissionLoading(state) && (mayEnd(state, facts) || mayStep(state, facts));
