import { createSelector } from '@reduxjs/toolkit';
import { STATUS_PRIORITY } from '@/core/constants/missions';
import { KEEP_EQUAL } from '@/core/selecting';
import { type DisplayableMission, MissionStatus } from '../types';
import { getMissionList, getSelectedOrg } from './list';
import { getMissionResultIndex } from './results';

type Index = ReturnType<typeof getMissionResultIndex>;

/** Finds the missions in progress, by the status of their working copies. */
const findInProgress = (missions: DisplayableMission[], results: Index) =>
  missions.flatMap((mission) => {
    const status = results.get(mission.id)?.status;
    return mission.status !== MissionStatus.DRAFT && status && STATUS_PRIORITY.STARTED.includes(status)
      ? [{ status, mission }]
      : [];
  });

export const getFilterInProgressFromCurrentOrg = createSelector(
  [getMissionList, getMissionResultIndex, getSelectedOrg],
  (missions, results, selected) =>
    findInProgress(
      missions.filter(({ organisationId }) => organisationId === selected),
      results,
    ),
  KEEP_EQUAL,
);

/** The missions that this device flies or has flown, until they end. Without a selected organisation all count. */
export const getMissionsFlownHere = createSelector(
  [getMissionList, getMissionResultIndex, getSelectedOrg],
  (missions, results, selected) =>
    findInProgress(
      missions.filter(({ organisationId }) => typeof selected !== 'number' || organisationId === selected),
      results,
    ).filter(
      ({ status, mission }) =>
        status !== MissionStatus.ON_SITE && results.get(mission.id)?.localPrimaryDeviceInfo?.endTime === null,
    ),
  KEEP_EQUAL,
);

export const getFilterInProgressFromOtherOrgs = createSelector(
  [getMissionList, getMissionResultIndex, getSelectedOrg],
  (missions, results, selected) =>
    typeof selected === 'number'
      ? findInProgress(
          missions.filter(({ organisationId }) => organisationId && organisationId !== selected),
          results,
        )
      : [],
  KEEP_EQUAL,
);
