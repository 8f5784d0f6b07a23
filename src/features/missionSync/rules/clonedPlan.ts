import { isNil, omit, omitBy } from 'es-toolkit';
import { AerowyndError } from '@/core/errors';
import { newRemoteMissionToMissionResult } from '@/features/missions/rules/conversion';
import { type ClonedMissionResult, type DisplayableMission, MissionStatus } from '@/features/missions/types';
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

/** A stored plan stops following the office's changes once its mission is ready to fly. */
const toPresentPlan = (clone: ClonedMissionResult, listed?: DisplayableMission): StoredPlan => {
  const { status, draftDetails, draftLocation } = clone;
  if (!draftDetails || !draftLocation) return toSourcePlan(clone, listed);
  const isOwn = status === MissionStatus.DRAFT || draftDetails.dirty || draftLocation.dirty;
  if (isOwn || !listed || listed.unsavedMissionId) return clone;
  const present = newRemoteMissionToMissionResult(listed, '');
  // A plan made from the list names none.
  const { additionalAuthorityIds } = draftDetails;
  return { ...present, draftDetails: present.draftDetails && { ...present.draftDetails, additionalAuthorityIds } };
};

/** The source's plan for today. What was acknowledged for the source has not been for the clone. */
export const toClonedPlan = (clone: ClonedMissionResult, listed: DisplayableMission | undefined): Plan => {
  const { newMissionDetails: details, newMissionLocation: location } = toOpenPlan(toPresentPlan(clone, listed));
  return {
    newMissionDetails: {
      ...omit(details, ['noticeAcknowledgementList']),
      missionId: clone.id,
      unsavedMissionId: String(clone.id),
      missionDate: new Date().toISOString(),
      // An area that the server has not got cannot be copied there.
      locationId: location.dirty ? null : details.locationId,
      dirty: false,
    },
    newMissionLocation: { ...location, name: location.name ?? details.name, dirty: false },
  };
};
