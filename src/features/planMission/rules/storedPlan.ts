import { isEqual, omit, omitBy, pick, pickBy } from 'es-toolkit';
import { type MissionResult, MissionStatus } from '@/features/missions/types';
import {
  INITIAL_NEW_MISSION_DETAILS,
  INITIAL_NEW_MISSION_LOCATION,
  type NewMissionDetails,
  type PlanField,
} from '../types';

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

/** Ids, marks, and what other requests change on the server. */
const NEVER_EDITED = [
  'missionId',
  'unsavedMissionId',
  'dirty',
  'locationId',
  'notams',
  'noticeAcknowledgementList',
] as const;

const toContent = (plan: StoredPlan) => {
  const { newMissionDetails, newMissionLocation } = toOpenPlan(plan);
  return {
    ...omit(newMissionDetails, NEVER_EDITED),
    location: [
      pick(newMissionLocation, ['features', 'name', 'derivedFromId']),
      // Without features the flight area is a circle around it.
      newMissionLocation.features.length === 0 && newMissionLocation.centralCoordinate,
    ],
  };
};

/** The fields in which the two would tell the server something else. */
export const listChanges = (before: StoredPlan, after: StoredPlan): PlanField[] => {
  const [old, now] = [toContent(before), toContent(after)];
  return (Object.keys({ ...old, ...now }) as (keyof typeof now)[]).filter((field) => !isEqual(old[field], now[field]));
};

/** Another copy of the plan with these fields of `plan`. A place brings its time zone. */
export const putOver = (copy: StoredPlan, plan: StoredPlan, fields: PlanField[]): StoredPlan => {
  const isMoved = fields.includes('location');
  const taken: string[] = isMoved ? [...fields, 'timeZone'] : fields;
  const details = pickBy(plan.draftDetails ?? {}, (_, field) => taken.includes(field)) as Partial<NewMissionDetails>;
  return {
    draftDetails: copy.draftDetails && { ...copy.draftDetails, ...details },
    draftLocation: isMoved ? plan.draftLocation : copy.draftLocation,
  };
};

type Held = StoredPlan & Partial<Pick<MissionResult, 'status' | 'dirty' | 'editedFields'>>;

/** What the server has not accepted yet. Earlier versions have only marked the plan as a whole. */
export const getUnsentFields = ({ dirty, draftDetails, draftLocation, editedFields }: Held): PlanField[] => {
  if (!dirty) return [];
  if (editedFields) return editedFields;
  const ofDetails = draftDetails?.dirty ? (Object.keys(draftDetails) as PlanField[]) : [];
  return draftLocation?.dirty ? [...ofDetails, 'location'] : ofDetails;
};

const withMark = <Part extends { dirty: boolean }>(part: Part | undefined, dirty: boolean) =>
  part && part.dirty !== dirty ? { ...part, dirty } : part;

/** Marks these fields of a working copy's plan as unsent, and no others. */
export const markUnsent = <Copy extends Held>(copy: Copy, fields: PlanField[], isMarked = fields.length > 0): Copy => {
  const marked = {
    ...copy,
    draftDetails: withMark(copy.draftDetails, isMarked),
    draftLocation: withMark(copy.draftLocation, fields.includes('location')),
    editedFields: isMarked ? fields : undefined,
  };
  // Stored, an absent field is none.
  return omitBy(marked, (value) => value === undefined) as Copy;
};

/** A working copy that has taken the server's plan, with the edits of `held` that the server lacks. */
export const keepUnsentFields = <Copy extends Held>(copy: Copy, held: Held): Copy => {
  const fields = getUnsentFields(held);
  // A draft that was started offline has still to be made ready, also without an edit.
  const isStarted = held.status !== MissionStatus.DRAFT && Boolean(held.draftDetails?.dirty);
  return markUnsent({ ...copy, ...putOver(copy, held, fields) }, fields, isStarted || fields.length > 0);
};
