import { Refusal } from '../context';
import type { MissionStatus, MissionType } from '../types';
import { type MissionRecord, newId, type OrganisationRecord, type World } from '../world';
import { needsApproval } from './approvals';
import type { Acknowledgement, MissionFields } from './commands';
import { applyFields, blankMission, type GivenLocation, placeMission } from './missionRecord';
import { acknowledge } from './notices';
import { moveOn } from './status';
import { now } from './time';

type Wanted = {
  type: MissionType;
  /** DRAFT stays a draft; with any other status the mission is ready to fly. */
  status: MissionStatus;
  fields: MissionFields;
  location: GivenLocation | null;
  acknowledgements?: Acknowledgement[] | null;
};

/** Copies a saved location, or that of another mission of the organisation. */
const copiedPlace = (world: World, organisation: OrganisationRecord, id: number): GivenLocation => {
  const missions = world.missions.filter(({ organisationId }) => organisationId === organisation.id);
  const places = [...organisation.savedLocations, ...missions.map(({ location }) => location)];
  const found = places.find((place) => place.id === id);
  return found ? { name: found.name, features: found.features, derivedFromId: id } : {};
};

const createMission = (
  world: World,
  userId: number,
  organisation: OrganisationRecord,
  { type, status, fields, location, acknowledgements }: Wanted,
): MissionRecord => {
  const time = now();
  const ids = { id: newId(world), locationId: newId(world) };
  const mission = blankMission(organisation, { ...ids, creatorId: userId, now: time });
  applyFields(mission, fields, organisation);
  placeMission(mission, location ?? (fields.locationId ? copiedPlace(world, organisation, fields.locationId) : {}));
  const readyTime = status === 'DRAFT' ? null : (fields.readyTime ?? time);
  Object.assign(mission, { type, status, readyTime });
  world.missions.push(mission);
  acknowledge(world, mission, userId, acknowledgements ?? []);
  return mission;
};

/**
 * Creates a mission from a plan. With `start` it becomes ready to fly at once, unless an authority has to agree first.
 */
export const createPlan = (
  world: World,
  userId: number,
  organisation: OrganisationRecord,
  wanted: Omit<Wanted, 'type' | 'status'>,
  start: boolean,
): MissionRecord => {
  const mission = createMission(world, userId, organisation, { ...wanted, type: 'STANDARD', status: 'DRAFT' });
  if (start && !needsApproval(mission)) moveOn(mission, 'READY_TO_FLY');
  return mission;
};

export const createInstant = (
  world: World,
  userId: number,
  organisation: OrganisationRecord,
  wanted: Omit<Wanted, 'type' | 'status'>,
): MissionRecord => {
  const { instantMissionWorkflowId, instantMissionWorkflowValid } = organisation.settings;
  const workflow = organisation.workflows.find(({ workflowId }) => workflowId === instantMissionWorkflowId);
  if (!workflow || !instantMissionWorkflowValid)
    throw new Refusal(400, `${organisation.name} has no workflow for instant missions.`, { code: 'NO_WORKFLOW' });
  const pilot = organisation.missionRoles.find(({ coreRole }) => coreRole === 'PILOT_IN_COMMAND');
  const fields = {
    ...wanted.fields,
    missionWorkflowVersionId: workflow.id,
    missionCrew: pilot ? [{ personId: userId, missionRoleId: pilot.id }] : [],
  };
  return createMission(world, userId, organisation, { ...wanted, fields, type: 'INSTANT_MISSION', status: 'ON_SITE' });
};

/**
 * Creates a mission that was made on a device. A repeated request makes another one, because nothing in the body shows
 * that it is a repeat.
 */
export const createFromDevice = (
  world: World,
  userId: number,
  organisation: OrganisationRecord,
  wanted: Omit<Wanted, 'status'>,
): MissionRecord => {
  const { fields, type } = wanted;
  const originalMissionId = type === 'ORVANE_BACKUP' ? (fields.originalMissionId ?? null) : null;
  const mission = createMission(world, userId, organisation, { ...wanted, status: 'READY_TO_FLY' });
  const source = world.missions.find(({ id }) => id === originalMissionId);
  Object.assign(mission, { originalMissionId, originalMissionType: source?.type ?? null });
  return mission;
};
