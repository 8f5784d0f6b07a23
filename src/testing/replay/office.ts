import { type MissionResult, MissionStatus } from '@/features/missions/types';
import type { Random } from './random';
import type { MissionServer } from './server';

type Device = { held: () => MissionResult | undefined; refresh: () => void };

/** Plays the office. Each `act` does one random thing with a mission that is being flown. */
export const createOffice = ({ next, chance, pick }: Random, server: MissionServer, { held, refresh }: Device) => {
  const isUpToDate = () => held()?.modificationTime === server.mission.modificationTime;
  const isOpen = () => [MissionStatus.FLYING, MissionStatus.DONE_FLYING].includes(server.mission.status);
  let lastPilotId = 100;
  const office = {
    /** The pilots that the office has corrected, by flight. */
    corrections: new Map<number, number>(),
    hasCancelled: false,
    /** Call it before the crew does something: unsent work wins over an edit that the device has not seen. */
    giveWay: () => {
      if (!isUpToDate()) office.corrections.clear();
    },
    cancel: () => {
      if (!isOpen()) return;
      server.edit({ status: MissionStatus.CANCELLED });
      office.hasCancelled = true;
    },
    act: () => {
      const { status, sorties } = server.mission;
      if (status === MissionStatus.COMPLETED && chance(0.3)) server.edit({ status: MissionStatus.FINALISED });
      else if (isOpen() && chance(0.03)) office.cancel();
      else if (sorties.length && isUpToDate() && !held()?.dirty && !held()?.syncing) {
        const sortie = pick(sorties);
        server.correct(sortie, { pilotId: ++lastPilotId });
        office.corrections.set(sortie.id, lastPilotId);
        refresh(); // otherwise the device would seldom see it in time
      } else server.edit({ name: `Survey ${next()}` });
    },
  };
  return office;
};

export type Office = ReturnType<typeof createOffice>;
