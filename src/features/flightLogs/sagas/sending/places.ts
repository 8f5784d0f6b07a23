import { getMissionResultById, getPresentMissionId } from '@/features/missions/selectors/results';
import type { RootState } from '@/store/rootState';
import { placeOf } from '../../rules/owners';
import { getFlightLogsRequireUploading } from '../../selectors';
import { type FlightLog, UNCOMPLETED } from '../../types';

/** Nothing while the log waits for a server id, or the crew has to decide about a backup. */
export const getFlightLogPlace = (state: RootState, log: FlightLog) => {
  const missionId = getPresentMissionId(state, log.missionId) ?? undefined;
  const result = getMissionResultById(state, missionId);
  return result?.forBackup ? undefined : placeOf({ ...log, missionId }, result?.sorties);
};

/** Waiting, and neither for the drone app to finish its file nor for an id. */
export const getSendableFlightLogs = (state: RootState) =>
  getFlightLogsRequireUploading(state).filter(
    (log) => log.description !== UNCOMPLETED && getFlightLogPlace(state, log),
  );
