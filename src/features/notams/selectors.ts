import type { MissionId } from '@/features/missions/types';
import type { RootState } from '@/store/rootState';
import { findRowKeys } from './rules/identity';

export const getNotamRows = (state: RootState) => state.MissionNotamsReducer.rows;

export const getIsMissionUpdateInFlight = (state: RootState, missionId: MissionId): boolean =>
  (state.MissionNotamsReducer.missionUpdatesInFlight[missionId] ?? 0) > 0;

/** Whether a NOTAM change of this mission is queued or being sent. */
export const getHasBusyNotamChange = (state: RootState, missionId: MissionId): boolean =>
  findRowKeys(getNotamRows(state), missionId, ({ status }) => status === 'busy').length > 0;
