import {
  compact,
  difference,
  groupBy,
  isEqual,
  omit,
  omitBy,
  partition,
  pick,
  pickBy,
  round,
  without,
} from 'es-toolkit';
import { getRadiusFromFlightArea } from '@/features/map/rules/centres';
import { getCircleCenter, isCircleLocationFeature } from '@/features/map/rules/circles';
import { featuresToLocationFeatures, isFlightAreaFeature } from '@/features/map/rules/locationFeatures';
import { type MissionResult, MissionStatus } from '@/features/missions/types';
import {
  INITIAL_NEW_MISSION_DETAILS,
  INITIAL_NEW_MISSION_LOCATION,
  type NewMissionDetails,
  type NewMissionLocation,
  type PlanField,
  type PlanList,
} from '../types';
import { isCompleteCrewRow } from './crew';
import { applyFlightAreaRadius } from './flightArea';

export type StoredPlan = Pick<MissionResult, 'draftDetails' | 'draftLocation' | 'knownPlan'>;

/** The record without its undefined fields, which would replace the defaults. */
const givenIn = <R extends object>(record: R | undefined): Partial<R> =>
  omitBy(record ?? ({} as R), (value) => value === undefined);

/** A stored plan as planning opens it, with defaults for missing fields. */
export const toOpenPlan = ({ draftDetails, draftLocation }: StoredPlan) => ({
  newMissionDetails: { ...INITIAL_NEW_MISSION_DETAILS, ...givenIn(draftDetails) },
  newMissionLocation: { ...INITIAL_NEW_MISSION_LOCATION, ...givenIn(draftLocation) },
});

export type Plan = ReturnType<typeof toOpenPlan>;

/** Fields that never count as edited: ids, and data that other requests change on the server. */
const NEVER_EDITED = ['missionId', 'unsavedMissionId', 'locationId', 'notams', 'noticeAcknowledgementList'] as const;

const toField = (list: PlanList, id: number | null) => `${list}:${id}` as PlanField;

const toEntries = ({ missionCrew, craftIds, equipmentIds }: NewMissionDetails) => ({
  ...groupBy(missionCrew.filter(isCompleteCrewRow), ({ personId }) => toField('missionCrew', personId)),
  ...groupBy(compact(craftIds), (id) => toField('craftIds', id)),
  ...groupBy(equipmentIds, (id) => toField('equipmentIds', id)),
  'craftIds:0': compact(craftIds)[0],
});

/** The flight area if it is a single circle. */
const findCircle = ({ features }: Pick<NewMissionLocation, 'features'>) => {
  const [area, ...others] = features.filter(isFlightAreaFeature);
  return others.length === 0 && isCircleLocationFeature(area) ? area : undefined;
};

/** Rounds to about a decimetre, because the centre of an area from the server is calculated and slightly different. */
const toSpot = ([longitude = 0, latitude = 0]: number[]) => [round(longitude, 6), round(latitude, 6)];

const toContent = (plan: StoredPlan) => {
  const { newMissionDetails, newMissionLocation } = toOpenPlan(plan);
  const { features, centralCoordinate } = newMissionLocation;
  const circle = findCircle(newMissionLocation);
  return {
    ...omit(newMissionDetails, [...NEVER_EDITED, 'missionCrew', 'craftIds', 'equipmentIds']),
    ...toEntries(newMissionDetails),
    location: [
      pick(newMissionLocation, ['name', 'derivedFromId']),
      circle ? [toSpot(getCircleCenter(circle.geometry) ?? []), without(features, circle)] : features,
      // Without features the flight area is a circle around the centre.
      features.length === 0 && centralCoordinate,
    ],
    radius: getRadiusFromFlightArea(circle),
  };
};

/** Treats an empty text like a missing one. */
const toTold = (value: unknown) => (value === '' ? null : value);

/** The fields with a different meaning for the server in two copies of a plan, no matter who has changed them. */
export const listDifferences = (before: StoredPlan, after: StoredPlan): PlanField[] => {
  const [old, now] = [toContent(before), toContent(after)];
  return (Object.keys({ ...old, ...now }) as (keyof typeof now)[]).filter(
    (field) => !isEqual(toTold(old[field]), toTold(now[field])),
  );
};

/**
 * The fields that the form has filled in and that are still empty in the stored copy: a value that the office has set
 * since is kept. Entries that the form has added to a list always count.
 */
export const listStillEmpty = ({ draftDetails, draftLocation }: StoredPlan, filledIn: PlanField[]) => {
  const area = draftLocation?.features?.length;
  const held: { [field in PlanField]?: unknown } = { ...draftDetails, location: area, radius: area };
  return filledIn.filter((field) => !held[field]);
};

/** The `fields` that are not in `set`. The name of a whole list in `set` stands for all its entries. */
export const withoutFields = (fields: PlanField[], set: PlanField[]) =>
  fields.filter((field) => !set.includes(field) && !set.includes(field.split(':')[0] as PlanField));

type Lists = Partial<Pick<NewMissionDetails, PlanList>>;

const listEntries = ({ missionCrew = [], craftIds = [] }: Lists): PlanField[] => [
  ...missionCrew.map(({ personId }) => toField('missionCrew', personId)),
  ...craftIds.map((id) => toField('craftIds', id)),
];

/**
 * Finds the office's choices in `copy` that give way to the crew's. There is only one first RPA and one pilot in
 * command. If the crew and the office have both replaced the same one, the crew's choice wins. RPAs and people that
 * the office has only added stay.
 */
export const findOusted = (
  copy: StoredPlan,
  plan: StoredPlan,
  fields: PlanField[],
  pilotId = copy.knownPlan?.pilotId,
): PlanField[] => {
  const theirs: Lists = copy.draftDetails ?? {};
  const own: Lists = plan.draftDetails ?? {};
  const planned = listEntries(own);
  const removedByBoth = difference<PlanField>(fields, [...listEntries(theirs), ...planned, 'craftIds:0']);
  const [craftId = null] = compact(theirs.craftIds ?? []);
  const roleIds = theirs.missionCrew
    ?.filter(({ personId }) => personId === pilotId)
    .map((entry) => entry.missionRoleId);
  const isPilotChosen = own.missionCrew?.some(
    ({ personId, missionRoleId }) =>
      fields.includes(toField('missionCrew', personId)) && roleIds?.includes(missionRoleId),
  );
  const rivals = [
    ...(fields.includes('craftIds:0') && own.craftIds?.[0] ? [toField('craftIds', craftId)] : []),
    ...(isPilotChosen ? [toField('missionCrew', pilotId ?? null)] : []),
  ];
  const toList = (field: PlanField) => field.split(':')[0];
  return difference(rivals, planned).filter((rival) => removedByBoth.some((field) => toList(field) === toList(rival)));
};

/** The lists with single entries in `fields`: these entries are taken from `plan`, all others from `copy`. */
const replaceEntries = (copy: Lists, plan: Lists, fields: PlanField[]): Lists => {
  const join = <E>(list: PlanList, others: E[] = [], own: E[] = [], toId: (entry: E) => number | null) => {
    const isTaken = (entry: E) => fields.includes(toField(list, toId(entry)));
    return [...others.filter((entry) => !isTaken(entry)), ...own.filter(isTaken)];
  };
  const [first] = compact((fields.includes('craftIds:0') ? plan : copy).craftIds ?? []);
  const craftIds = join('craftIds', compact(copy.craftIds ?? []), compact(plan.craftIds ?? []), (id) => id);
  const lists = {
    missionCrew: join('missionCrew', copy.missionCrew, plan.missionCrew, ({ personId }) => personId),
    craftIds: partition(craftIds, (id) => id === first).flat(),
    equipmentIds: join('equipmentIds', copy.equipmentIds, plan.equipmentIds, (id) => id),
  };
  return pickBy(lists, (_, list) => fields.some((field) => field.startsWith(`${list}:`)));
};

export const centreOf = (location: NewMissionLocation | undefined) => {
  const centre = location?.centralCoordinate ?? location?.backendLocationCenter;
  return centre ? toSpot([centre.longitude, centre.latitude]) : null;
};

/** Gives the circle of `location` the radius of the `other` one, and leaves its centre. */
const withRadiusOf = (location: NewMissionLocation | undefined, other: NewMissionLocation | undefined) => {
  const [circle, resized] = [location, other].map((one) => one && findCircle(one));
  const radius = getRadiusFromFlightArea(resized);
  if (!location || !circle || !radius || radius === getRadiusFromFlightArea(circle)) return location;
  const featureCollection = applyFlightAreaRadius(location.featureCollection, getCircleCenter(circle.geometry), radius);
  const features = featuresToLocationFeatures(featureCollection);
  return { ...location, featureCollection, features, flightAreaRadius: radius };
};

const replaceLocation = (copy: StoredPlan, plan: StoredPlan, fields: PlanField[]) => {
  if (fields.includes('location')) return plan.draftLocation;
  return fields.includes('radius') ? withRadiusOf(copy.draftLocation, plan.draftLocation) : copy.draftLocation;
};

/** Returns `copy` with exactly these fields taken from `plan`. */
export const replaceFields = (copy: StoredPlan, plan: StoredPlan, fields: PlanField[]): StoredPlan => {
  const taken: string[] = fields;
  const own = plan.draftDetails ?? {};
  const details = pickBy(own, (_, field) => taken.includes(field)) as Partial<NewMissionDetails>;
  return {
    draftDetails: copy.draftDetails && {
      ...copy.draftDetails,
      ...replaceEntries(copy.draftDetails, own, fields),
      ...details,
    },
    draftLocation: replaceLocation(copy, plan, fields),
  };
};

/**
 * Returns `copy` with these edits of `plan` and their consequences. A person or RPA that the crew has replaced is
 * removed, and a new place brings its time zone. Another area around the same centre does not.
 */
export const applyEdits = (
  copy: StoredPlan,
  plan: StoredPlan,
  fields: PlanField[],
  pilotId?: number | null,
): StoredPlan => {
  const isMoved = fields.includes('location') && !isEqual(centreOf(copy.draftLocation), centreOf(plan.draftLocation));
  const taken = [...fields, ...findOusted(copy, plan, fields, pilotId)];
  return replaceFields(copy, plan, isMoved ? [...taken, 'timeZone'] : taken);
};

type Held = StoredPlan & Partial<Pick<MissionResult, 'status' | 'dirty' | 'editedFields'>>;

/** The edits of a working copy that the server has not accepted yet. */
export const getUnsentPlanFields = ({ dirty, editedFields = [] }: Held): PlanField[] => (dirty ? editedFields : []);

/** The fields that the crew has edited since the plan was `sent`, without those that a refresh has changed. */
export const listEditsSince = (sent: StoredPlan, held: Held): PlanField[] => {
  const changed = listDifferences(sent, held);
  return difference(changed, withoutFields(changed, getUnsentPlanFields(held)));
};

/** Marks these fields of a working copy's plan as unsent, and no others. */
export const markUnsent = <Copy extends Held>(copy: Copy, fields: PlanField[], isStartUnsent = false): Copy => {
  const { draftLocation: place } = copy;
  const dirty = fields.includes('location') || fields.includes('radius');
  const marked = {
    ...copy,
    draftLocation: place && place.dirty !== dirty ? { ...place, dirty } : place,
    editedFields: fields.length > 0 || isStartUnsent ? fields : undefined,
  };
  // Undefined fields are removed, as they are when a copy is stored.
  return omitBy(marked, (value) => value === undefined) as Copy;
};

/** Returns `copy`, which has taken the server's plan, with the unsent edits of `held`, still marked as such. */
export const keepUnsentEdits = <Copy extends Held>(copy: Copy, held: Held, pilotId?: number | null): Copy => {
  const fields = getUnsentPlanFields(held);
  const isStartUnsent = held.status !== MissionStatus.DRAFT && held.editedFields !== undefined;
  return markUnsent({ ...copy, ...applyEdits(copy, held, fields, pilotId) }, fields, isStartUnsent);
};
