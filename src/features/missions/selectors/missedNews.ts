import { getMissionListState, getNativeCapabilitiesState, type RootState } from '@/store/rootState';

/** Whether changes by the office may be missing: the last refresh has failed, or the connection was lost since. */
export const getMayHaveMissedNews = (state: RootState): boolean => {
  const { failed, missionsUpdatedAt } = getMissionListState(state);
  const lostAt = getNativeCapabilitiesState(state).disconnectionLogs.at(-1)?.timestamp ?? '';
  return failed || lostAt > (missionsUpdatedAt ?? '');
};
