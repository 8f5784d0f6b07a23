import { getMissionResultById, getMustFilesWait, getPresentMissionId } from '@/features/missions/selectors/results';
import type { RootState } from '@/store/rootState';
import { placeOf } from '../../rules/owners';
import { getFlightLogsRequireUploading } from '../../selectors';
import { type FlightLog, UNCOMPLETED } from '../../types';

/**
 * Where to upload a log. Undefined while its mission or flight has no server id, or while the mission's files have to
 * wait.
 */
export const getFlightLogPlace = (state: RootState, log: FlightLog) => {
  const missionId = getPresentMissionId(state, log.missionId) ?? undefined;
  if (getMustFilesWait(state, missionId)) return undefined;
  return placeOf({ ...log, missionId }, getMissionResultById(state, missionId)?.sorties);
};

/** The waiting logs that can be sent now: their files are complete, and it is known where to upload them. */
export const getSendableFlightLogs = (state: RootState) =>
  getFlightLogsRequireUploading(state).filter(
    (log) => log.description !== UNCOMPLETED && getFlightLogPlace(state, log),
  );
