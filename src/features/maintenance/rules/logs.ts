import { sameInstant } from '@/features/missions/rules/instants';
import type { InFieldMaintenance, MaintenanceLog } from '../types';

type Logs = readonly (MaintenanceLog | null)[] | null | undefined;

export const listLogs = (logs: Logs): MaintenanceLog[] => logs?.filter((log) => log != null) ?? [];

/** The log that the server has made of a record. */
export const findLogOf = (logs: Logs, { requestTime, resourceId }: InFieldMaintenance) =>
  listLogs(logs).find((log) => log.resourceId === resourceId && sameInstant(log.requestTime, requestTime));

export const withLog = (logs: Logs, log: MaintenanceLog): MaintenanceLog[] => {
  const held = listLogs(logs);
  return held.some(({ id }) => id === log.id) ? held.map((one) => (one.id === log.id ? log : one)) : [...held, log];
};
