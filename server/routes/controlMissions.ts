import { omit, pick } from 'es-toolkit';
import type { FastifyInstance } from 'fastify';
import { flag, mapOf, number, officeFields, oneOf, record, text } from '../body';
import { type Context, Refusal } from '../context';
import { blankNotice, noticeArea } from '../demo/notices';
import { idOf } from '../query';
import { missionDocumentation } from '../rules/documentation';
import { noticeFor } from '../rules/notices';
import { editMission, officeEdit, place } from '../rules/officeEdit';
import { present } from '../rules/present';
import { now } from '../rules/time';
import type { Notice, Organisation } from '../types';
import { type NoticeRecord, newId } from '../world';
import type { WithId } from './missions';
import { organisationOf, stateOf } from './user';

const register = record(
  {
    registerStatus: oneOf(
      'PENDING',
      'ACTIVE',
      'SUSPENDED',
      'EXPIRED',
      'NOT_ON_REGISTER',
      'NOT_AVAILABLE',
      'REGISTER_DISABLED',
    ),
    enforcementOutcome: oneOf('PASS', 'ADVISE', 'BLOCK'),
  },
  'registerStatus',
  'enforcementOutcome',
);
const registersEdit = record({ persons: mapOf(register), rpas: mapOf(register) });
const userEdit = record({ onboardingDone: flag, credentialsConfigured: flag });
const noticePlace = record({ organisationId: number, at: place });
const notification = record(
  { userId: number, organisationId: number, subject: text, action: text, reference: text },
  'userId',
  'organisationId',
  'subject',
  'action',
  'reference',
);

/** Plays the office's edits, for demonstrations and tests. */
export const controlMissions = (app: FastifyInstance, context: Context): void => {
  const found = <T extends { id: number }>(list: T[], id: string): T => {
    const one = list.find((entry) => entry.id === idOf(id));
    if (!one) throw new Refusal(404, 'There is no such record.');
    return one;
  };

  app.get('/control/missions', async () =>
    context.world.missions.map((mission) =>
      pick(mission, ['id', 'name', 'status', 'type', 'organisationId', 'modificationTime']),
    ),
  );
  app.get<WithId>('/control/missions/:id', async ({ params }) => {
    const mission = found(context.world.missions, params.id);
    return {
      mission: present(context, mission, mission.kept.creatorId),
      documentation: missionDocumentation(mission),
    };
  });
  app.patch<WithId>('/control/missions/:id', async ({ params, body }) => {
    const { missions, organisations } = context.world;
    const mission = found(missions, params.id);
    const organisation = found(organisations, String(mission.organisationId));
    // Edit a copy, and store it only if it can be shown to the app: a mission that cannot be would break every list.
    const edited = structuredClone(mission);
    editMission(context.world, edited, organisation, officeEdit(body, ''));
    const shown = present(context, edited, edited.kept.creatorId);
    missions[missions.indexOf(mission)] = edited;
    return shown;
  });

  const editNotice = (notice: NoticeRecord, body: unknown): Notice => {
    const { at, organisationId } = noticePlace(body, '');
    const fields = omit(officeFields(body, ''), ['id', 'at', 'organisationId', 'currentUserAcknowledgementTime']);
    Object.assign(notice, fields);
    if (organisationId) notice.organisationId = organisationId;
    if (at) notice.location = noticeArea(at, notice.subject);
    return noticeFor(notice, 0);
  };
  app.post('/control/notices', async ({ body }) => {
    const notice = blankNotice(newId(context.world), 12, new Date());
    const edited = editNotice(notice, body ?? {});
    context.world.notices.push(notice);
    return edited;
  });
  app.patch<WithId>('/control/notices/:id', async ({ params, body }) =>
    editNotice(found(context.world.notices, params.id), body),
  );

  app.patch<WithId>('/control/organisations/:id', async ({ params, body }) => {
    const organisation = found(context.world.organisations, params.id);
    const given: Partial<Organisation> = omit(officeFields(body, ''), ['id']);
    const forMembers = pick(given, ['owner', 'permissions', 'roles']);
    for (const member of Object.values(organisation.members)) Object.assign(member, forMembers);
    Object.assign(organisation, omit(given, ['owner', 'permissions', 'roles']), {
      settings: { ...organisation.settings, ...given.settings },
    });
    return organisationOf(organisation, Number(Object.keys(organisation.members)[0]));
  });

  app.patch<WithId>('/control/users/:id', async ({ params, body }) => {
    const state = stateOf(context.world, idOf(params.id));
    const { onboardingDone, credentialsConfigured } = userEdit(body, '');
    if (typeof credentialsConfigured === 'boolean') state.notamCredentialsConfigured = credentialsConfigured;
    if (onboardingDone) state.preferences.orvane_onboardingDone = { completionTime: now() };
    if (onboardingDone === false) delete state.preferences.orvane_onboardingDone;
    return {};
  });
  app.patch('/control/registers', async ({ body }) => {
    const { persons, rpas } = registersEdit(body, '');
    Object.assign(context.world.registers.persons, persons);
    Object.assign(context.world.registers.rpas, rpas);
    return {};
  });
  app.post('/control/notifications', async ({ body }) => {
    const given = notification(body, '');
    const entry = { ...given, id: newId(context.world), timestamp: now(), read: false };
    context.world.notifications.push(entry);
    return omit(entry, ['userId', 'organisationId']);
  });
};
