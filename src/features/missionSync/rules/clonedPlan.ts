import { isNil, omit, omitBy } from 'es-toolkit';
import { AerowyndError } from '@/core/errors';
import { newRemoteMissionToMissionResult } from '@/features/missions/rules/conversion';
import type { ClonedMissionResult, DisplayableMission } from '@/features/missions/types';
import { getNotamIds } from '@/features/notams/rules/toNotamIds';
import { type Plan, type StoredPlan, toOpenPlan } from '@/features/planMission/rules/storedPlan';
import type { NewMissionDetails, NewMissionLocation } from '@/features/planMission/types';

/** For a source that has no plan stored: what it was planned with offline, else what the list shows. */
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

/** The source's plan for today. What was acknowledged for the source has not been for the clone. */
export const toClonedPlan = (clone: ClonedMissionResult, listed: DisplayableMission | undefined): Plan => {
  const source = clone.draftDetails && clone.draftLocation ? clone : toSourcePlan(clone, listed);
  const { newMissionDetails: details, newMissionLocation: location } = toOpenPlan(source);
  return {
    newMissionDetails: {
      ...omit(details, ['noticeAcknowledgementList']),
      missionId: clone.id,
      unsavedMissionId: String(clone.id),
      missionDate: new Date().toISOString(),
      notams: getNotamIds(listed, details),
      // An area that the server has not got cannot be copied there.
      locationId: location.dirty ? null : details.locationId,
    },
    newMissionLocation: { ...location, name: location.name ?? details.name, dirty: false },
  };
};
