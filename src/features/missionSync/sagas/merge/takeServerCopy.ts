import { call } from 'typed-redux-saga';
import { mergeMissionOrDraft } from './doMergeMission';
import { fetchMissionById } from './fetchMissionById';

/** Fetches and merges the server's copy, so that the crew's edits do not overwrite what the office has changed. */
export function* takeServerCopy(missionId: number) {
  const mission = yield* call(fetchMissionById, missionId);
  yield* call(mergeMissionOrDraft, mission);
  return mission;
}
