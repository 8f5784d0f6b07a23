import { createSelector } from '@reduxjs/toolkit';
import { KEEP_EQUAL } from '@/core/selecting';
import { getMissionsFlownHere } from '@/features/missions/selectors/inProgress';
import { getMissionList, getSelectedOrg, getStatusFilter } from '@/features/missions/selectors/list';
import { getMissionResultIndex, getMissionResultList } from '@/features/missions/selectors/results';
import { MissionStatus } from '@/features/missions/types';
import {
  arrangeMissions,
  calculateDraftList,
  calculateNonDraftList,
  isMissionStarted,
  type Listed,
  toRows,
} from '../rules/missionSections';

/** Faster than a deep comparison, as the list is rebuilt after every change of a mission. */
const isSameList = (a: unknown[], b: unknown[]) => a.length === b.length && a.every((entry, i) => entry === b[i]);

/**
 * The statuses of the working copies, in the order of the server's list. Most changes of a mission leave them as they
 * are, so the selectors below do not run again.
 */
const getLocalStatuses = createSelector(
  [getMissionList, getMissionResultIndex],
  (missions, results) => missions.map(({ id }) => results.get(id)?.status),
  { memoizeOptions: { resultEqualityCheck: isSameList } },
);

const getListed = createSelector([getMissionList, getLocalStatuses], (missions, statuses): Listed[] =>
  missions.flatMap((mission, i) => {
    const status = statuses[i];
    return status && mission.status !== MissionStatus.DRAFT ? [{ status, mission }] : [];
  }),
);

const getOwn = createSelector([getListed, getSelectedOrg], (listed, selected) =>
  arrangeMissions(listed.filter(({ mission }) => mission.organisationId === selected)),
);

/** Missions in progress in other organisations, or in all of them if none is selected. */
const getRunningElsewhere = createSelector([getListed, getSelectedOrg], (listed, selected) =>
  listed.filter((entry) => entry.mission.organisationId !== selected && isMissionStarted(entry)),
);

const getDraftIds = createSelector(
  [getMissionResultList, getSelectedOrg],
  (results, selected) =>
    results
      .filter(({ status, draftDetails }) => status === MissionStatus.DRAFT && draftDetails?.organisationId === selected)
      .map(({ id }) => id),
  KEEP_EQUAL,
);

const getToday = () => new Date().setHours(0, 0, 0, 0);

/** The rows of the open tab. */
export const getMissionRows = createSelector(
  [getStatusFilter, getOwn, getRunningElsewhere, getDraftIds, getToday],
  (filter, own, runningElsewhere, drafts, today) =>
    filter === 'DRAFT'
      ? calculateDraftList(own, runningElsewhere, drafts)
      : calculateNonDraftList(own, runningElsewhere, today),
  KEEP_EQUAL,
);

// ---- for organisations in which no mission can be planned

/** Missions in progress. A crew that loses its permission to fly during a flight can still open them and land. */
export const getRunningRows = createSelector(
  [getMissionsFlownHere, getRunningElsewhere],
  (flownHere, elsewhere) => toRows([...flownHere.filter(({ mission }) => !mission.isDummy), ...elsewhere]),
  KEEP_EQUAL,
);

export const getDummyMissionRows = createSelector(
  [getStatusFilter, getOwn],
  (filter, own) => (filter === 'DRAFT' ? [] : toRows(own.filter(({ mission }) => mission.isDummy))),
  KEEP_EQUAL,
);

/** Includes the missions of all organisations. */
export const getHasMissionInProgress = createSelector([getListed], (listed) => listed.some(isMissionStarted));
