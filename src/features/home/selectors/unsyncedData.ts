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

/** A draft without details only holds the acknowledgements of a plan that was never saved. */
const isOnDeviceOnly = (result: MissionResult) => !isServerId(result.id) && (result.draftDetails || !isDraft(result));

/** Asked of every mission after each change of one, so the answer is kept with the record. */
const holdsWork = weakMapMemoize((result: MissionResult) => isUnsent(result) || isOnDeviceOnly(result));

const getUnsentResults = createSelector([getMissionResultList], (results) =>
  results.filter((result) => holdsWork(result)),
);

const getHasUnpostedInstantMission = createSelector([getMissionList], (missions) =>
  missions.some(({ id, type }) => type === MissionType.INSTANT_MISSION && !isServerId(id)),
);

/** Of any organisation, waiting or under way, and whether or not a sync could send it. */
export const getHasUnsyncedWorkBesideDrafts = (state: RootState): boolean =>
  !getUnsentResults(state).every(isDraft) ||
  getHasUnpostedOfflineMission(state) ||
  getHasUnpostedInstantMission(state) ||
  getHasUnsentAttachments(state) ||
  getUnsentFlightLogs(state).length > 0 ||
  getPendingInFieldMaintenanceActivities(state).length > 0 ||
  getHasUnfinishedIncidentSubmission(state);

/** What a logout would lose, in words; empty when there is nothing. Only changed missions and logs get a number. */
export const getUnsyncedData = (state: RootState): string =>
  describeUnsynced(getDirtyMissions(state).length, getUnsentFlightLogs(state).length) ||
  (getUnsentResults(state).length > 0 || getHasUnsyncedWorkBesideDrafts(state) || getHasBegunReport(state)
    ? 'unsynced data'
    : '');

/** Whether the device may be emptied unasked. A flight in the air would never be landed, though all of it may have been sent. */
export const getMayBeEmptied = (state: RootState): boolean =>
  getUnsyncedData(state) === '' && getResultsInTheAir(state).length === 0;
