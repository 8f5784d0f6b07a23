import { call, delay, put, race, select } from 'typed-redux-saga';
import { PATIENCE } from '@/core/constants/requests';
import { getDeviceUniqueId } from '@/features/device/selectors';
import { holdBackOvertaken } from '@/features/documentation/rules/overtaken';
import { hasUnsentAnswers } from '@/features/documentation/rules/unsentAnswers';
import { startFetchServerDocumentation } from '@/features/documentation/sagas/startFetchServerDocumentation';
import { getIsDocumentationUpToDate, getServerDocumentation } from '@/features/documentation/selectors';
import { writeBackFormResponses } from '@/features/missions/actions/sync';
import { sameInstant } from '@/features/missions/rules/instants';
import { hasOtherDevices } from '@/features/missions/rules/primaryDevice';
import { getMissionResultById } from '@/features/missions/selectors/results';
import type { DisplayableMission } from '@/features/missions/types';

/**
 * A mission that has just been fetched does not tell its answers. Where others may have given some, the ones that wait here are
 * compared with them before they go out; if that fails, they go as they are. To be called before the merge. Tells whether it has
 * asked, which takes its time.
 */
export function* lookAtAnswers(mission: DisplayableMission) {
  const { id, modificationTime } = mission;
  const result = yield* select(getMissionResultById, id);
  if (!result || !hasUnsentAnswers(result.formResponses)) return false;
  if (yield* select(getIsDocumentationUpToDate, id)) {
    // They may have been typed while it came.
    const served = (yield* select(getServerDocumentation))[id]?.missionDocumentation?.formResponses;
    if (served) yield* put(writeBackFormResponses(id, holdBackOvertaken(result.formResponses, served)));
    return false;
  }
  const isShared = hasOtherDevices(mission, (yield* select(getDeviceUniqueId)) ?? '');
  // Who has posted in manual mode is no device of the mission.
  const hasChanged = !sameInstant(modificationTime, result.modificationTime);
  if (!(isShared || hasChanged)) return false;
  yield* race([call(startFetchServerDocumentation, id, true), delay(PATIENCE)]);
  return true;
}
