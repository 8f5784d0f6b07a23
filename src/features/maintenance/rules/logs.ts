import { entriesOf } from '@/core/general';
import { sameInstant } from '@/features/missions/rules/instants';
import type { InFieldMaintenance, MaintenanceLog } from '../types';

type Logs = (MaintenanceLog | null)[] | null | undefined;

/** Finds the log that the server has made from a record. */
export const findLogOf = (logs: Logs, { requestTime, resourceId }: InFieldMaintenance) =>
  entriesOf(logs).find((log) => log.resourceId === resourceId && sameInstant(log.requestTime, requestTime));

export const withLog = (logs: Logs, log: MaintenanceLog): MaintenanceLog[] => {
  const held = entriesOf(logs);
  return held.some(({ id }) => id === log.id) ? held.map((one) => (one.id === log.id ? log : one)) : [...held, log];
};
