import { mapValues } from 'es-toolkit';
import type { DraftInstantMissionCreateCommand } from '@/features/instantMission/types';
import type { toBackupCommand } from '@/features/missionSync/rules/readyMissionCommands';
import type { CompleteMissionCommand } from '@/features/missionSync/types';
import { type DisplayableMission, MissionOutcome, MissionStatus, MissionType } from '@/features/missions/types';
import { buildMission } from '../builders';
import { refusal, type ServerCall } from '../fakeServer';
import { COMPLETE, FLYING, LIST, missionRoutes } from '../missionRoutes';
import { BACKUP, DOCUMENTATION } from './backups';
import { createMissionServer, type MissionServer } from './server';

export const CREATE_INSTANT = 'POST /mobileapi/user/missionPlanning/instant';
export const CANCEL = 'PUT /mobileapi/user/missions/*/cancel';

/**
 * Plays the platform for instant missions, which several phones may share. It does not recognise a repeated request:
 * each one makes another mission.
 */
export const createInstantServer = (servers: MissionServer[] = []) => {
  const withServer = (answer: (server: MissionServer, call: ServerCall) => unknown) => (call: ServerCall) => {
    const server = servers.find(({ mission }) => String(mission.id) === call.parts[0]);
    return server ? answer(server, call) : refusal(404);
  };
  const upload = (route: typeof FLYING | typeof COMPLETE) =>
    withServer((server, call) => {
      const reply = missionRoutes(server)[route](call);
      if (!('id' in reply)) return reply;
      const { actualStartTime, outcome } = call.body as CompleteMissionCommand;
      if (actualStartTime) server.edit({ actualStartTime });
      if (outcome === MissionOutcome.INCOMPLETE) server.edit({ status: MissionStatus.CANCELLED });
      return server.fetch();
    });
  const create = (fields: Partial<DisplayableMission>) => {
    const server = createMissionServer(buildMission({ id: 1001 + servers.length, ...fields }));
    servers.push(server);
    return server.fetch();
  };

  const routes = {
    ...mapValues(missionRoutes(createMissionServer()), (_, route) =>
      withServer((server, call) => missionRoutes(server)[route](call)),
    ),
    [FLYING]: upload(FLYING),
    [COMPLETE]: upload(COMPLETE),
    [LIST]: ({ query }: ServerCall) =>
      servers
        .map((server) => server.fetch())
        .filter(({ id }) => !query.has('missionId') || query.getAll('missionId').includes(String(id))),
    [DOCUMENTATION]: ({ parts }: ServerCall) => ({ missionId: Number(parts[0]), missionRequiredDocumentation: {} }),
    [CANCEL]: withServer((server) => {
      server.edit({ status: MissionStatus.CANCELLED });
      return server.fetch();
    }),
    [CREATE_INSTANT]: ({ body }: ServerCall) => {
      const { name } = body as DraftInstantMissionCreateCommand;
      return create({ name, type: MissionType.INSTANT_MISSION, status: MissionStatus.ON_SITE });
    },
    [BACKUP]: ({ body }: ServerCall) => {
      const { name, originalMissionId } = (body as ReturnType<typeof toBackupCommand>).mission;
      const originalMissionType = servers.find(({ mission }) => mission.id === originalMissionId)?.mission.type;
      return create({
        name: name ?? undefined,
        type: MissionType.ORVANE_BACKUP,
        ...{ originalMissionId, originalMissionType },
      });
    },
  };
  return { servers, routes };
};
