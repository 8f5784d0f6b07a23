import { isEqual, omit, omitBy, pick } from 'es-toolkit';
import type { MissionResult } from '@/features/missions/types';
import { INITIAL_NEW_MISSION_DETAILS, INITIAL_NEW_MISSION_LOCATION } from '../types';

export type StoredPlan = Pick<MissionResult, 'draftDetails' | 'draftLocation'>;

/** A server's copy may lack fields that a plan needs. */
const givenIn = <R extends object>(record: R | undefined): Partial<R> =>
  omitBy(record ?? ({} as R), (value) => value === undefined);

/** A stored plan as planning opens it. */
export const toOpenPlan = ({ draftDetails, draftLocation }: StoredPlan) => ({
  newMissionDetails: { ...INITIAL_NEW_MISSION_DETAILS, ...givenIn(draftDetails) },
  newMissionLocation: { ...INITIAL_NEW_MISSION_LOCATION, ...givenIn(draftLocation) },
});

export type Plan = ReturnType<typeof toOpenPlan>;

const toContent = (plan: StoredPlan) => {
  const { newMissionDetails, newMissionLocation } = toOpenPlan(plan);
  return [
    omit(newMissionDetails, ['missionId', 'unsavedMissionId', 'dirty', 'locationId', 'noticeAcknowledgementList']),
    pick(newMissionLocation, ['features', 'name', 'derivedFromId']),
    // Without features the flight area is a circle around it.
    newMissionLocation.features.length === 0 && newMissionLocation.centralCoordinate,
  ];
};

/** Whether the two would tell the server the same. What the server fills in does not count. */
export const isSamePlan = (a: StoredPlan, b: StoredPlan): boolean => isEqual(toContent(a), toContent(b));
