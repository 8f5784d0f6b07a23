import { createSelector } from '@reduxjs/toolkit';
import { KEEP_EQUAL } from '@/core/selecting';
import { getFlownHere } from '@/features/missions/selectors/inProgress';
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

/** Quicker than a comparison in depth, for a list that is made after every change of a mission. */
const isSameList = (a: unknown[], b: unknown[]) => a.length === b.length && a.every((entry, i) => entry === b[i]);

/** In the order of the server's list. Most changes of a mission leave its status alone, and with it all that follows. */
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

/** Without a selected organisation those of all. */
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

/** The tab that is open. */
export const getMissionRows = createSelector(
  [getStatusFilter, getOwn, getRunningElsewhere, getDraftIds, getToday],
  (filter, own, runningElsewhere, drafts, today) =>
    filter === 'DRAFT'
      ? calculateDraftList(own, runningElsewhere, drafts)
      : calculateNonDraftList(own, runningElsewhere, today),
  KEEP_EQUAL,
);

// ---- for organisations in which no mission can be planned

/** With the flights of a crew that has lost its role, or its organisation's setup, on the way: they still have to land. */
export const getRunningRows = createSelector(
  [getFlownHere, getRunningElsewhere],
  (flownHere, elsewhere) => toRows([...flownHere.filter(({ mission }) => !mission.isDummy), ...elsewhere]),
  KEEP_EQUAL,
);

export const getDummyMissionRows = createSelector(
  [getStatusFilter, getOwn],
  (filter, own) => (filter === 'DRAFT' ? [] : toRows(own.filter(({ mission }) => mission.isDummy))),
  KEEP_EQUAL,
);

/** Of any organisation. */
export const getHasMissionInProgress = createSelector([getListed], (listed) => listed.some(isMissionStarted));
