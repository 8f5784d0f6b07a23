import { mapValues } from 'es-toolkit';
import { type MissionId, MissionType } from '@/features/missions/types';
import { buildMission } from '../builders';
import { refusal, type ServerCall } from '../fakeServer';
import { LIST, missionRoutes } from '../missionRoutes';
import { createMissionServer, type MissionServer } from './server';
import { judge } from './verdict';

export const BACKUP = 'POST /mobileapi/user/missionPlanning/backup';
export const DOCUMENTATION = 'GET /mobileapi/user/missions/*/documentation';

type Run = Parameters<typeof judge>[0];

/**
 * Plays the platform for a mission and its backups. It does not recognise a repeated request: each one makes another
 * backup.
 */
export const createBackups = (source: MissionServer) => {
  const servers = [source];
  const serverOf = (id?: MissionId) => servers.find(({ mission }) => mission.id === id);

  const routes = {
    ...mapValues(missionRoutes(source), (_, route) => (call: ServerCall) => {
      const server = serverOf(Number(call.parts[0]));
      return server ? missionRoutes(server)[route](call) : refusal(404);
    }),
    [LIST]: (call: ServerCall) => servers.flatMap((server) => missionRoutes(server)[LIST](call)),
    [DOCUMENTATION]: ({ parts }: ServerCall) => ({ missionId: Number(parts[0]), missionRequiredDocumentation: {} }),
    [BACKUP]: () => {
      const id = Number(source.mission.id) + servers.length;
      const server = createMissionServer(buildMission({ id, type: MissionType.ORVANE_BACKUP }));
      servers.push(server);
      return server.fetch();
    },
  };

  /**
   * Answers that reached the mission before it was closed stay there. All flights and everything else must be in the
   * backup.
   */
  const judgeBackup = (run: Run, backup: MissionServer) => {
    const ofMission = [...source.answers].filter(([place]) => place.startsWith('mission'));
    const server = { ...backup, answers: new Map([...ofMission, ...backup.answers]) };
    const own = { ...run, server, office: { ...run.office, corrections: new Map(), hasCancelled: false } };
    const discussions = [source, backup].flatMap(({ mission }) => mission.discussions ?? []);
    const together = { ...own, server: { ...server, mission: { ...backup.mission, discussions } } };
    const isLostMessage = (fault: string) => fault === 'message lost';
    return [...judge(own).filter((fault) => !isLostMessage(fault)), ...judge(together).filter(isLostMessage)];
  };

  return {
    routes,
    servers,
    serverOf,
    /** `run.result` is the copy that the crew has ended with, `results` are all that the device holds. */
    judge: (run: Run, results: { id: MissionId; forBackup?: boolean }[]): string[] => {
      const backup = serverOf(run.result?.id);
      if (!backup || backup === source) return judge(run);
      const isUsed = ({ mission }: MissionServer) => mission.sorties.length > 0 || mission.discussions?.length;
      const faults = {
        'backup without cause': !run.office.hasCancelled,
        'second backup offered': results.some(({ forBackup }) => forBackup),
        'work in two backups': servers.some((server) => server !== source && server !== backup && isUsed(server)),
        'two copies with one id': new Set(results.map(({ id }) => id)).size < results.length,
        'move never finished': run.result?.movingFrom,
      };
      return [...judgeBackup(run, backup), ...Object.entries(faults).flatMap(([name, is]) => (is ? name : []))];
    },
  };
};
