import { getPendingInFieldMaintenanceActivities } from '@/features/maintenance/selectors';
import type { DisplayableMission, MissionId } from '@/features/missions/types';
import { refusal, type ServerCall } from '../fakeServer';
import { addLog, MAINTENANCE, noteMaintenance } from '../maintenance';
import type { Device } from './photos';

type Arrival = { note?: string; mission: DisplayableMission };

/**
 * Plays a crew that records maintenance, and the server, which stores a repeated request again. The records are told
 * apart by their notes.
 */
export const createMaintenance = (device: Device) => {
  const arrivals: Arrival[] = [];
  /** The plan's name for each record that was made for a plan; undefined for the others. */
  const records = new Map<string, string | undefined>();
  const deletedPlans = new Set<string | undefined>();
  const faults = new Set<string>();

  const receive = (call: ServerCall) => {
    if (!/^\d+$/.test(call.parts[0] ?? '')) faults.add('maintenance sent to a text id');
    const mission = device.missionOf(Number(call.parts[0]));
    if (!mission) return refusal(404);
    const log = addLog(mission, call);
    arrivals.push({ note: log.activities[0]?.tasks[0]?.notes, mission });
    return log;
  };

  return {
    routes: { [MAINTENANCE]: receive },

    act: (missionId: MissionId, plan?: string) => {
      const note = `maintenance ${records.size}`;
      records.set(note, plan);
      device.diary.note(note, 'noted');
      for (const action of noteMaintenance(missionId, note)) device.dispatch(action);
    },

    /** Notes that a plan was deleted. Its records may disappear with it. */
    deletePlan: (plan: string) => deletedPlans.add(plan),

    judge: () => {
      const expect = (isRight: boolean, fault: string) => isRight || faults.add(fault);
      expect(getPendingInFieldMaintenanceActivities(device.state()).length === 0, 'maintenance never finished');
      for (const [note, plan] of records) {
        const copies = arrivals.filter((one) => one.note === note);
        expect(copies.length > 0 || deletedPlans.has(plan) || device.diary.allows(note, undefined), 'maintenance lost');
        expect(!plan || copies.every(({ mission }) => mission.name === plan), 'maintenance at another plan');
        // If the reply about a record was lost, the backup gets the record too.
        expect(new Set(copies.map(({ mission }) => mission)).size === copies.length, 'maintenance twice');
        expect(plan === undefined || copies.length <= 1, 'maintenance twice');
      }
      return [...faults];
    },
  };
};
