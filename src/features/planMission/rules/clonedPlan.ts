import { isNil, omit, omitBy } from 'es-toolkit';
import { AerowyndError } from '@/core/errors';
import { heightFromFeet } from '@/core/orgUnits';
import { newRemoteMissionToMissionResult } from '@/features/missions/rules/conversion';
import { type ClonedMissionResult, type DisplayableMission, MissionType } from '@/features/missions/types';
import { getNotamIds } from '@/features/notams/rules/toNotamIds';
import type { NewMissionDetails, NewMissionLocation } from '../types';
import { type Plan, type StoredPlan, toOpenPlan } from './storedPlan';

/** The plan of a source that has none stored: what it was planned with offline, or else what the list shows. */
const toSourcePlan = (
  { offlineCandidateDetails: candidate }: ClonedMissionResult,
  listed?: DisplayableMission,
): StoredPlan => {
  if (!candidate && !listed) throw new AerowyndError('There is no mission to clone');
  const { draftDetails, draftLocation } = listed ? newRemoteMissionToMissionResult(listed, '') : ({} as StoredPlan);
  const planned = candidate && omitBy(omit(candidate, ['status', 'readyTime', 'location']), isNil);
  const features = candidate?.location?.features ?? draftLocation?.features;
  return {
    draftDetails: { ...draftDetails, ...planned, locationId: null } as NewMissionDetails,
    draftLocation: { ...draftLocation, features } as NewMissionLocation,
  };
};

/** The source's plan with today's date. Acknowledgements of notices are not copied: the clone needs its own. */
export const toClonedPlan = (
  clone: ClonedMissionResult,
  listed: DisplayableMission | undefined,
  heightUnit?: string,
): Plan => {
  const source = clone.draftDetails && clone.draftLocation ? clone : toSourcePlan(clone, listed);
  const { newMissionDetails: details, newMissionLocation: location } = toOpenPlan(source);
  const { maximumHeight } = details;
  const isInstant = [listed?.type, listed?.originalMissionType].includes(MissionType.INSTANT_MISSION);
  return {
    newMissionDetails: {
      ...omit(details, ['noticeAcknowledgementList']),
      missionId: clone.id,
      unsavedMissionId: String(clone.id),
      missionDate: new Date().toISOString(),
      // An instant mission has its height in feet, a plan in the organisation's unit.
      maximumHeight: maximumHeight && isInstant ? heightFromFeet(maximumHeight, heightUnit) : maximumHeight,
      notams: getNotamIds(listed, details),
      // The server cannot copy an area that it does not have.
      locationId: location.dirty ? null : details.locationId,
    },
    newMissionLocation: { ...location, name: location.name ?? details.name, dirty: false },
  };
};
