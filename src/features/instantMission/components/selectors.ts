import { createSelector } from '@reduxjs/toolkit';
import { FeatureFlag } from '@/core/constants/featureFlags';
import { isServerRegisteredId } from '@/core/ids';
import { EMPTY_LIST } from '@/core/selecting';
import { getNetworkConnected } from '@/features/device/selectors';
import * as documentation from '@/features/documentation/selectors';
import { getAuthUser } from '@/features/login/selectors';
import { getFilterInProgressFromOtherOrgs } from '@/features/missions/selectors/inProgress';
import * as list from '@/features/missions/selectors/list';
import { getInstantMissionResult } from '@/features/missions/selectors/results';
import { MissionStatus } from '@/features/missions/types';
import {
  getInstantNoticeCriteria,
  getNoticeListForMissionPlanningByMissionId,
  getPlanningMissionId,
} from '@/features/notices/selectors';
import { OperatingRequirement } from '@/features/notices/types';
import { coversQuestion } from '@/features/planMission/rules/form/questions';
import {
  getAgedQuestions,
  getAnsweredQuestions,
  getGivenUpQuestions,
  getPersonnelMissionRegisterStatuses,
} from '@/features/planMission/selectors';
import type { RootState } from '@/store/rootState';
import { activeNoticesForMissionPlanning, isAwaitingNotices } from '../rules/screen/notices';
import { getInstantMissionAirspaceCheckResult, getInstantPilotQuestion } from '../selectors';

export const getIsRunning = (state: RootState) => Boolean(getInstantMissionResult(state));
export const getRunningStatus = (state: RootState) => getInstantMissionResult(state)?.status;
export const getRunningStep = (state: RootState) => getInstantMissionResult(state)?.step ?? 'initial';
export const getIsBusyElsewhere = (state: RootState) => getFilterInProgressFromOtherOrgs(state).length > 0;

export const getIsSetUp = (state: RootState): boolean => {
  const settings = list.getOrgSettings(state);
  return (
    typeof settings?.instantMissionWorkflowId === 'number' &&
    Boolean(settings.instantMissionWorkflowValid) &&
    (list.getPermissionIsForInstantMission(state) || list.getPermissionCanPlanStandardAndInstantMission(state))
  );
};

/** The running mission's list record if it is the selected mission. Its type may be instant mission or backup. */
export const getRunningRecord = (state: RootState) => {
  const mission = list.getCurrentMission(state);
  return mission && mission.id === getInstantMissionResult(state)?.id ? mission : undefined;
};

/** The progress of the running mission's forms; null while the device does not have them yet. */
export const getRunningDocumentation = (state: RootState) => {
  const mission = getRunningRecord(state);
  if (!mission) return null;
  return isServerRegisteredId(mission.id)
    ? documentation.getCurrentServerDocumentation(state) && documentation.getCurrentMissionDocumentationProgress(state)
    : documentation.getOfflineInstantMissionDocumentation(state) &&
        documentation.getCurrentOfflineInstantMissionDocumentationProgress(state);
};

const getIsBeforeTakeOff = (state: RootState) => [undefined, MissionStatus.ON_SITE].includes(getRunningStatus(state));

/** The verdict of the last check. Hidden after the take-off, so that a new verdict never delays "Finish Flying". */
export const getVerdictBeforeTakeOff = (state: RootState) =>
  getIsBeforeTakeOff(state) ? getInstantMissionAirspaceCheckResult(state)?.flightStatus : undefined;

// ---- notices

export const getHasLotams = list.selectedOrgHasFeature(FeatureFlag.LOTAMS);

export const getIsPreMission = (state: RootState) =>
  getRunningStatus(state) === MissionStatus.ON_SITE && Boolean(getRunningRecord(state));

/** The notices at the place of the last check, the most important first. */
export const getNoticesBeforeStart = createSelector(
  [(state: RootState) => getNoticeListForMissionPlanningByMissionId(state, getPlanningMissionId(state))],
  activeNoticesForMissionPlanning,
);

/**
 * The notices that forbid flying at the place of the last check. The running mission itself lists only those at its
 * own place, and the crew may have moved on since.
 */
export const getForbiddingNotices = createSelector([getNoticesBeforeStart], (notices) =>
  notices.filter(({ operatingRequirement }) => operatingRequirement === OperatingRequirement.BLOCK),
);

/** The pilot's status. Empty if no register applies to instant missions: the stored status is then from a plan. */
export const getPilotStatuses = (state: RootState) =>
  getInstantPilotQuestion(state) ? getPersonnelMissionRegisterStatuses(state) : EMPTY_LIST;

// ---- questions to the server: the notices until the start, the pilot's status until the take-off; none while offline

export const getAskedInstantNotices = (state: RootState) =>
  getNetworkConnected(state) && !getIsRunning(state) && getHasLotams(state)
    ? getInstantNoticeCriteria(state)
    : undefined;
/** After the take-off asked only once, by a device that does not know the pilot's status yet. */
export const getAskedInstantPilots = (state: RootState) =>
  getNetworkConnected(state) && (getIsBeforeTakeOff(state) || getPilotStatuses(state).length === 0)
    ? getInstantPilotQuestion(state)
    : undefined;

export const getAwaitsInstantNotices = (state: RootState): boolean => {
  const asked = getAskedInstantNotices(state);
  const [answered, givenUp] = [getAnsweredQuestions(state).notices, getGivenUpQuestions(state).notices];
  return asked !== undefined && isAwaitingNotices(asked, { answered, givenUp });
};
/** Whether the notices are unknown because the server has not answered in time. */
export const getLacksInstantNotices = (state: RootState): boolean => {
  const asked = getAskedInstantNotices(state);
  const answered = getAnsweredQuestions(state).notices;
  return asked !== undefined && isAwaitingNotices(asked, { answered }) && !getAwaitsInstantNotices(state);
};
export const getAwaitsInstantPilots = (state: RootState): boolean => {
  const asked = { pilots: getAskedInstantPilots(state) };
  const known = [getAnsweredQuestions, getAgedQuestions, getGivenUpQuestions];
  return !known.some((get) => coversQuestion(get(state), asked));
};

export const getUserId = (state: RootState) => getAuthUser(state)?.id;
