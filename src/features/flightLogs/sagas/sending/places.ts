import { getMissionResultById, getMustFilesWait, getPresentMissionId } from '@/features/missions/selectors/results';
import type { RootState } from '@/store/rootState';
import { placeOf } from '../../rules/owners';
import { getFlightLogsRequireUploading } from '../../selectors';
import { type FlightLog, UNCOMPLETED } from '../../types';

/** Nothing while the log waits for a server id, or for its flight. */
export const getFlightLogPlace = (state: RootState, log: FlightLog) => {
  const missionId = getPresentMissionId(state, log.missionId) ?? undefined;
  if (getMustFilesWait(state, missionId)) return undefined;
  return placeOf({ ...log, missionId }, getMissionResultById(state, missionId)?.sorties);
};

/** Waiting, and neither for the drone app to finish its file nor for an id. */
export const getSendableFlightLogs = (state: RootState) =>
  getFlightLogsRequireUploading(state).filter(
    (log) => log.description !== UNCOMPLETED && getFlightLogPlace(state, log),
  );
