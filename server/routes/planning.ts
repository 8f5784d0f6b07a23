import type { FastifyInstance, FastifyRequest } from 'fastify';
import { type Context, Refusal, userOf } from '../context';
import { rpaTypes } from '../demo/resources';
import { neededNumberIn, numbersIn, textIn } from '../query';
import { mergeAnswers } from '../rules/answers';
import { cancelOpenRequests } from '../rules/approvals';
import { acknowledgement, creationCommand, instantCommand, locationCommand, missionUpdate } from '../rules/commands';
import { createFromDevice, createInstant, createPlan } from '../rules/creation';
import { jurisdictionAt, withAddresses } from '../rules/jurisdictions';
import { applyFields, placeMission } from '../rules/missionRecord';
import { acknowledge } from '../rules/notices';
import { present } from '../rules/present';
import { moveOn } from '../rules/status';
import { raise } from '../rules/time';
import type { PlanningDetails } from '../types';
import { type MissionRecord, type OrganisationRecord, organisationFor, organisationsOf, type World } from '../world';
import { missionOf, type WithId } from './missions';

const planningDetails = (world: World, organisation: OrganisationRecord): PlanningDetails => ({
  organisationId: organisation.id,
  hasMissionWorkflows: organisation.workflows.length > 0,
  aircrafts: world.crafts.filter(({ id }) => organisation.craftIds.includes(id)),
  rpaTypeList: organisation.craftIds.length ? rpaTypes : [],
  missionTypes: organisation.missionTypes,
  missionWorkflows: organisation.workflows,
  equipmentList: organisation.equipment,
  missionRoles: organisation.missionRoles,
  personnel: organisation.personnel,
});

/** Returns the mission, or throws a 409 if the crew has already started it. */
const editable = (mission: MissionRecord): MissionRecord => {
  if (mission.status !== 'DRAFT' && mission.status !== 'READY_TO_FLY')
    throw new Refusal(409, 'This mission can no longer be planned.', { code: 'MISSION_STARTED' });
  return mission;
};

export const planning = (app: FastifyInstance, context: Context): void => {
  const path = '/mobileapi/user/missionPlanning';

  app.get(path, async (request) => {
    const { world } = context;
    const userId = userOf(request);
    const wanted = numbersIn(request.query, 'organisationId');
    const organisations = wanted.length
      ? wanted.map((id) => organisationFor(world, userId, id, 'MISSION_VIEW'))
      : organisationsOf(world, userId).filter(({ members }) => members[userId]?.permissions.includes('MISSION_VIEW'));
    return organisations.map((organisation) => planningDetails(world, organisation));
  });
  app.get(`${path}/jurisdiction`, async ({ query }) => {
    const found = jurisdictionAt([neededNumberIn(query, 'longitude'), neededNumberIn(query, 'latitude')]);
    if (!found) throw new Refusal(404, 'No jurisdiction covers this place.');
    return withAddresses(found, context.publicUrl);
  });
  app.get(`${path}/batterySets`, async (request) => {
    const organisationId = neededNumberIn(request.query, 'organisationId');
    return organisationFor(context.world, userOf(request), organisationId, 'BATTERYSET_LIST').batterySets;
  });
  app.get(`${path}/locations`, async (request) => {
    const organisationId = neededNumberIn(request.query, 'organisationId');
    const name = (textIn(request.query, 'name') ?? '').toLowerCase();
    return organisationFor(context.world, userOf(request), organisationId).savedLocations.filter((location) =>
      location.name.toLowerCase().includes(name),
    );
  });

  const created = (request: FastifyRequest, create: () => MissionRecord) => present(context, create(), userOf(request));

  app.post(path, async (request) => {
    const { mission, location, noticeAcknowledgementList } = creationCommand(request.body, '');
    const organisation = organisationFor(context.world, userOf(request), mission.organisationId);
    const wanted = { fields: mission, location: location ?? null, acknowledgements: noticeAcknowledgementList };
    const start = textIn(request.query, 'startMission') === 'true';
    return created(request, () => createPlan(context.world, userOf(request), organisation, wanted, start));
  });
  app.post(`${path}/instant`, async (request) => {
    const { location, noticeAcknowledgementList, organisationId, ...fields } = instantCommand(request.body, '');
    const organisation = organisationFor(context.world, userOf(request), organisationId);
    const wanted = { fields, location: location ?? {}, acknowledgements: noticeAcknowledgementList };
    return created(request, () => createInstant(context.world, userOf(request), organisation, wanted));
  });
  for (const [name, type] of [
    ['offline', 'OFFLINE'],
    ['backup', 'ORVANE_BACKUP'],
  ] as const) {
    app.post(`${path}/${name}`, async (request) => {
      const { mission, location } = creationCommand(request.body, '');
      const organisation = organisationFor(context.world, userOf(request), mission.organisationId);
      const wanted = { type, fields: mission, location: location ?? null };
      return created(request, () => createFromDevice(context.world, userOf(request), organisation, wanted));
    });
  }

  app.put<WithId>(`${path}/:id`, async (request) => {
    const mission = editable(missionOf(context, request));
    const { formResponses, ...fields } = missionUpdate(request.body, '');
    const organisation = organisationFor(context.world, userOf(request), mission.organisationId);
    const versionId = mission.missionWorkflowVersionId;
    applyFields(mission, fields, organisation);
    if (mission.missionWorkflowVersionId !== versionId) cancelOpenRequests(mission);
    mission.kept.answers = mergeAnswers(mission.kept.answers, formResponses ?? {});
    raise(mission);
    return present(context, mission, userOf(request));
  });
  app.put<WithId>(`${path}/:id/location`, async (request) => {
    const mission = editable(missionOf(context, request));
    placeMission(mission, locationCommand(request.body, ''));
    raise(mission);
    raise(mission.location);
    return present(context, mission, userOf(request));
  });
  app.put<WithId>(`${path}/:id/ready`, async (request) => {
    const mission = editable(missionOf(context, request));
    if (mission.status === 'DRAFT') {
      if (mission.approvals.some(({ status }) => status === 'PENDING' || status === 'BEING_REVIEWED'))
        throw new Refusal(409, 'An approval has not been decided yet.', { code: 'APPROVAL_PENDING' });
      moveOn(mission, 'READY_TO_FLY');
      raise(mission);
    }
    return present(context, mission, userOf(request));
  });
  app.post<WithId>(`${path}/:id/notices`, async (request) => {
    acknowledge(context.world, missionOf(context, request), userOf(request), [acknowledgement(request.body, '')]);
    return {};
  });
  app.delete<WithId>(`${path}/:id`, async (request, reply) => {
    const mission = missionOf(context, request);
    if (mission.status !== 'DRAFT') throw new Refusal(409, 'Only drafts can be deleted.', { code: 'NOT_A_DRAFT' });
    mission.status = 'DELETED';
    raise(mission);
    return reply.code(204).send();
  });
};
