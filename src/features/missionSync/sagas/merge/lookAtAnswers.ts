import { call, select } from 'typed-redux-saga';
import { getDeviceUniqueId } from '@/features/device/selectors';
import { hasUnsentAnswers } from '@/features/documentation/rules/sync';
import { startFetchServerDocumentation } from '@/features/documentation/sagas/startFetchServerDocumentation';
import { getIsDocumentationUpToDate } from '@/features/documentation/selectors';
import { sameInstant } from '@/features/missions/rules/instants';
import { getMissionResultById } from '@/features/missions/selectors/results';
import type { DisplayableMission } from '@/features/missions/types';

/**
 * A mission that has just been fetched does not tell its answers. Where others may have given some, the ones that wait here are
 * compared with them before they go out; if that fails, they go as they are. To be called before the merge.
 */
export function* lookAtAnswers({ id, modificationTime, devices }: DisplayableMission) {
  const result = yield* select(getMissionResultById, id);
  if (!result || !hasUnsentAnswers(result.formResponses)) return;
  const deviceId = yield* select(getDeviceUniqueId);
  const isShared = devices?.some(({ deviceIdentifier }) => deviceIdentifier !== deviceId);
  // Who has posted in manual mode is no device of the mission.
  const hasChanged = !sameInstant(modificationTime, result.modificationTime);
  if ((isShared || hasChanged) && !(yield* select(getIsDocumentationUpToDate, id)))
    yield* call(startFetchServerDocumentation, id, true);
}
