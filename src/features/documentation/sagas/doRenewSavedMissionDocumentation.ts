import { chunk } from 'es-toolkit';
import { call, put, select } from 'typed-redux-saga';
import { fetchMultipleServerDocumentation } from '@/api/documentation';
import { isServerRegisteredId } from '@/core/ids';
import { logException } from '@/core/logging';
import { startServerDocumentationLoading, stopServerDocumentationLoading } from '@/features/asyncState/actions';
import type { updateMissions } from '@/features/missions/actions/list';
import { getMissionById } from '@/features/missions/selectors/list';
import { getMissionResultById } from '@/features/missions/selectors/results';
import type { DisplayableMission } from '@/features/missions/types';
import type { RootState } from '@/store/rootState';
import { callPlatform } from '@/store/sagas/callPlatform';
import { worker } from '@/store/sagas/worker';
import { renewSavedMissionDocumentation, updateMultipleServerDocumentation } from '../actions';
import { listOutdated, withQuestion } from '../rules/outdated';
import { prepareLocalDocumentation } from '../rules/unsentAnswers';
import { getServerDocumentation } from '../selectors';
import type { ServerDocumentation } from '../types';

const BATCH_SIZE = 5;

/**
 * Prepares the fetched records for the store. If one cannot be read, its mission keeps the documentation it had, and
 * the others are still stored.
 */
const prepareAll = (records: ServerDocumentation[], missions: (DisplayableMission | undefined)[]) => {
  const prepared: Record<number, ServerDocumentation> = {};
  for (const record of records) {
    try {
      const { missionId } = record;
      if (!isServerRegisteredId(missionId)) continue;
      const mission = missions.find((one) => one?.id === missionId);
      prepared[missionId] = withQuestion(prepareLocalDocumentation(record, false) as ServerDocumentation, mission);
    } catch (failure) {
      logException(failure, 'SAGA:doFetchMultipleServerDocumentation');
    }
  }
  return prepared;
};

function* doFetchMultipleServerDocumentation(missionIds: number[]) {
  yield* put(startServerDocumentationLoading());
  const missions = yield* select((state: RootState) => missionIds.map((id) => getMissionById(state, id)));
  const heldThen = yield* select((state: RootState) =>
    Object.fromEntries(missionIds.map((id) => [id, getMissionResultById(state, id)?.formResponses ?? {}])),
  );
  const records = yield* callPlatform((headers) => fetchMultipleServerDocumentation(missionIds, headers));
  if (records?.length) yield* put(updateMultipleServerDocumentation(prepareAll(records, missions), heldThen));
}

/** After a refresh: drops the documentation of missions that are gone, and fetches what the listed ones lack. */
export function* doRenewSavedMissionDocumentation({ payload }: ReturnType<typeof updateMissions>) {
  const missionIds = payload.missionList.map(({ id }) => id).filter(isServerRegisteredId);
  // Some missions stay on the device although they are no longer in the list. They can still be opened, so keep their
  // documentation too.
  yield* put(renewSavedMissionDocumentation([...missionIds, ...payload.keptIds.filter(isServerRegisteredId)]));
  const fetchBatch = worker({ doFetchMultipleServerDocumentation }, { done: stopServerDocumentationLoading() });
  const outdated = listOutdated(payload.missionList, yield* select(getServerDocumentation), Date.now());
  const outdatedIds = outdated.map(({ id }) => id).filter(isServerRegisteredId);
  for (const batch of chunk(outdatedIds, BATCH_SIZE)) yield* call(fetchBatch, batch);
}
