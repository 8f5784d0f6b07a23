import { getMissionListState, getNativeCapabilitiesState, type RootState } from '@/store/rootState';

/** The list could not be fetched, or the connection has been lost since: the office may have changed missions unheard. */
export const getMayHaveMissedNews = (state: RootState): boolean => {
  const { failed, missionsUpdatedAt } = getMissionListState(state);
  const lostAt = getNativeCapabilitiesState(state).disconnectionLogs.at(-1)?.timestamp ?? '';
  return failed || lostAt > (missionsUpdatedAt ?? '');
};
