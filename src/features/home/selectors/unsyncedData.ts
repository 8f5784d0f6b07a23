import { createSelector, weakMapMemoize } from '@reduxjs/toolkit';
import { getHasUnsentAttachments } from '@/features/attachments/selectors';
import { getUnsentFlightLogs } from '@/features/flightLogs/selectors';
import { getHasBegunReport, getHasUnfinishedIncidentSubmission } from '@/features/incidentReports/selectors';
import { getPendingInFieldMaintenanceActivities } from '@/features/maintenance/selectors';
import { isServerId } from '@/features/missions/rules/ids';
import { isUnsent } from '@/features/missions/rules/merge/unsent';
import { getMissionList } from '@/features/missions/selectors/list';
import { getDirtyMissions, getMissionResultList, getResultsInTheAir } from '@/features/missions/selectors/results';
import { type MissionResult, MissionStatus, MissionType } from '@/features/missions/types';
import { getHasUnpostedOfflineMission } from '@/features/offlineMode/selectors';
import type { RootState } from '@/store/rootState';
import { describeUnsynced } from '../rules/unsyncedData';

const isDraft = ({ status }: MissionResult) => status === MissionStatus.DRAFT;

/**
 * Whether the server does not have the mission yet. Ignores drafts without details: they only hold the
 * acknowledgements of a plan that was never saved.
 */
const isOnDeviceOnly = (result: MissionResult) => !isServerId(result.id) && (result.draftDetails || !isDraft(result));

/** Memoised for each record, as it runs for every mission after each change. */
const holdsWork = weakMapMemoize((result: MissionResult) => isUnsent(result) || isOnDeviceOnly(result));

const getUnsentResults = createSelector([getMissionResultList], (results) =>
  results.filter((result) => holdsWork(result)),
);

const getHasUnpostedInstantMission = createSelector([getMissionList], (missions) =>
  missions.some(({ id, type }) => type === MissionType.INSTANT_MISSION && !isServerId(id)),
);

/** Whether any organisation has unsent work other than drafts, including work that a sync cannot send. */
export const getHasUnsyncedWorkBesideDrafts = (state: RootState): boolean =>
  !getUnsentResults(state).every(isDraft) ||
  getHasUnpostedOfflineMission(state) ||
  getHasUnpostedInstantMission(state) ||
  getHasUnsentAttachments(state) ||
  getUnsentFlightLogs(state).length > 0 ||
  getPendingInFieldMaintenanceActivities(state).length > 0 ||
  getHasUnfinishedIncidentSubmission(state);

/** No sync sends a report that was begun, so the texts name it. */
export const BEGUN_REPORT = 'an unfinished incident report';

/** Describes the unsent work that a logout would delete, if any. Only missions and flight logs are counted. */
export const getUnsyncedData = (state: RootState): string => {
  const counted = describeUnsynced(getDirtyMissions(state).length, getUnsentFlightLogs(state).length);
  if (counted) return counted;
  if (getUnsentResults(state).length > 0 || getHasUnsyncedWorkBesideDrafts(state)) return 'unsynced data';
  return getHasBegunReport(state) ? BEGUN_REPORT : '';
};

/**
 * Whether the device's data may be deleted without asking the user. During a flight it may not, even if everything has
 * been sent: the crew could no longer record the landing.
 */
export const getMayBeEmptied = (state: RootState): boolean =>
  getUnsyncedData(state) === '' && getResultsInTheAir(state).length === 0;
