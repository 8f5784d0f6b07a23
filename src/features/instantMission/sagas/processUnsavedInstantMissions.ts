import { call, put, select, spawn } from 'typed-redux-saga';
import { getRequestHeaders } from '@/api/headers';
import { postNewInstantMission } from '@/api/missionPlanning';
import { logException } from '@/core/logging';
import { fetchServerDocumentation } from '@/features/documentation/actions';
import { uploadMissionPlanningAttachments } from '@/features/missionSync/sagas/drafts/uploadMissionPlanningAttachments';
import { moveToServerId } from '@/features/missionSync/sagas/offline/moveToServerId';
import { writeState } from '@/features/missionSync/sagas/writeState';
import { isServerId } from '@/features/missions/rules/ids';
import { getMissionById } from '@/features/missions/selectors/list';
import { getInstantMissionResult, getMissionResultById, getPresentId } from '@/features/missions/selectors/results';
import type { MissionId } from '@/features/missions/types';
import { callServer } from '@/store/sagas/callServer';
import { handleErrorCode } from '@/store/sagas/handleErrorCode';
import { withLogoutRace } from '@/store/sagas/withLogoutRace';
import { toLaterCreateCommand } from '../rules/creation';

function* create(unsavedId: string) {
  const headers = yield* call(getRequestHeaders);
  yield* call(writeState);
  const listed = yield* select(getMissionById, unsavedId);
  const result = yield* select(getMissionResultById, unsavedId);
  if (!listed || !result) return;
  const mission = yield* callServer(() => postNewInstantMission(toLaterCreateCommand(listed, result), true, headers));
  if (!(yield* call(moveToServerId, unsavedId, mission))) return;
  // The mission has its server id now, so the screen needs the forms from the server.
  if ((yield* select(getInstantMissionResult))?.id === mission.id) yield* put(fetchServerDocumentation(mission.id));
  yield* spawn(withLogoutRace(uploadMissionPlanningAttachments), Number(mission.id));
}

/**
 * Creates a mission on the server that was made on the device, and returns its id from then on. Does not send its
 * progress. Has to be called inside `inTurn`; never throws.
 */
export function* processUnsavedInstantMissions(missionId: MissionId) {
  try {
    if (!isServerId(missionId)) yield* call(create, missionId);
  } catch (failure) {
    yield* call(logException, failure, 'SAGA:processedUnsavedInstantMissions');
    yield* call(handleErrorCode, failure);
  }
  return yield* select(getPresentId, missionId);
}
