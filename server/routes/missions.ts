import { isEqual } from 'es-toolkit';
import type { FastifyInstance, FastifyRequest } from 'fastify';
import { oneOf, record, text } from '../body';
import { type Context, Refusal, userOf } from '../context';
import { notams } from '../demo/notams';
import { personOf } from '../demo/people';
import { idOf, textIn, textsIn } from '../query';
import { completeCommand, flyingCommand } from '../rules/commands';
import { takeRole } from '../rules/devices';
import { addMessage } from '../rules/messages';
import { findNotam } from '../rules/missionRecord';
import { present } from '../rules/present';
import { cancel, complete, fly } from '../rules/progress';
import { isClosed } from '../rules/status';
import { canSee, type MissionRecord, missionFor, type World } from '../world';

export type WithId = { Params: { id: string } };

/** The mission named in the path. Throws if the caller may not see it. */
export const missionOf = ({ world }: Context, request: FastifyRequest<WithId>): MissionRecord =>
  missionFor(world, userOf(request), idOf(request.params.id));

const device = record(
  { deviceIdentifier: text, deviceName: text, role: oneOf('PRIMARY_MISSION_DEVICE') },
  'deviceIdentifier',
);
const message = record({ body: text }, 'body');
const notam = record({ id: text, location: text, fir: text }, 'id');

const needNotamLogin = (world: World, userId: number): void => {
  if (!world.users[userId]?.notamCredentialsConfigured)
    throw new Refusal(400, 'Set up your login for the NOTAM service first.', { code: 'NOT_SETUP', integration: 'ASA' });
};

const listed = ({ status }: MissionRecord): boolean => status !== 'DELETED' && status !== 'FINALISED';

export const missions = (app: FastifyInstance, context: Context): void => {
  const path = '/mobileapi/user/missions';

  app.get(path, async (request) => {
    const userId = userOf(request);
    const wanted = textsIn(request.query, 'missionId');
    return context.world.missions
      .filter((mission) => canSee(mission, userId))
      .filter((mission) => (wanted.length ? wanted.includes(String(mission.id)) : listed(mission)))
      .sort((a, b) => Date.parse(b.missionDate) - Date.parse(a.missionDate))
      .map((mission) => present(context, mission, userId));
  });
  app.get<WithId>(`${path}/:id`, async (request) => present(context, missionOf(context, request), userOf(request)));

  app.put<WithId>(`${path}/:id/flying`, async (request) => {
    const mission = missionOf(context, request);
    fly(context.world, mission, userOf(request), flyingCommand(request.body, ''));
    return present(context, mission, userOf(request));
  });
  app.put<WithId>(`${path}/:id/complete`, async (request) => {
    const mission = missionOf(context, request);
    complete(context.world, mission, completeCommand(request.body, ''));
    return present(context, mission, userOf(request));
  });
  app.put<WithId>(`${path}/:id/cancel`, async (request) => {
    const mission = missionOf(context, request);
    cancel(mission);
    return present(context, mission, userOf(request));
  });
  app.put<WithId>(`${path}/:id/deviceRole`, async (request) => {
    const mission = missionOf(context, request);
    const { deviceIdentifier, deviceName } = device(request.body, '');
    takeRole(mission, { deviceIdentifier, deviceName: deviceName ?? '' });
    return mission.devices;
  });

  app.get<WithId>(`${path}/:id/discussions`, async (request) => missionOf(context, request).discussions);
  app.post<WithId>(`${path}/:id/discussions`, async (request) => {
    const mission = missionOf(context, request);
    const sender = personOf(userOf(request));
    if (!sender) throw new Refusal(403, 'You cannot write messages.');
    return addMessage(mission, sender, message(request.body, '').body);
  });

  app.get<WithId>(`${path}/:id/notams`, async (request) => {
    const mission = missionOf(context, request);
    const location = textIn(request.query, 'location');
    if (location === undefined) return mission.notams;
    if (!/^[a-z]{4}$/i.test(location))
      throw new Refusal(422, 'An aerodrome has a code of four letters.', { fields: { location: { code: 'Invalid' } } });
    needNotamLogin(context.world, userOf(request));
    return notams.filter((one) => one.location === location.toUpperCase());
  });
  app.post<WithId>(`${path}/:id/notams`, async (request) => {
    const mission = missionOf(context, request);
    const given = notam(request.body, '');
    needNotamLogin(context.world, userOf(request));
    const found = findNotam(given);
    if (!found) throw new Refusal(404, 'There is no such NOTAM.');
    if (isClosed(mission)) throw new Refusal(422, 'This mission is closed.', { code: 'MISSION_CLOSED' });
    if (!mission.notams.some((one) => isEqual(one, found))) mission.notams.push(found);
    return mission.notams;
  });
  app.delete<WithId>(`${path}/:id/notams`, async (request) => {
    const mission = missionOf(context, request);
    const id = textIn(request.query, 'id');
    const location = textIn(request.query, 'location');
    mission.notams = mission.notams.filter((one) => one.id !== id || (location && one.location !== location));
    return mission.notams;
  });
};
