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
 * Compares the unsent answers with those of other devices, before the merge and the post. A fetched mission lacks its
 * answers, so the documentation is fetched if others may have answered. Returns whether that was done: it takes time,
 * in which the mission may change.
 */
export function* lookAtAnswers(mission: DisplayableMission) {
  const { id, modificationTime } = mission;
  const result = yield* select(getMissionResultById, id);
  if (!result || !hasUnsentAnswers(result.formResponses)) return false;
  if (yield* select(getIsDocumentationUpToDate, id)) {
    // The crew may have answered while the documentation was on its way.
    const served = (yield* select(getServerDocumentation))[id]?.missionDocumentation?.formResponses;
    if (served) yield* put(writeBackFormResponses(id, holdBackOvertaken(result.formResponses, served)));
    return false;
  }
  const isShared = hasOtherDevices(mission, (yield* select(getDeviceUniqueId)) ?? '');
  // A device in manual mode is not listed with the mission, so a change of the mission counts as well.
  const hasChanged = !sameInstant(modificationTime, result.modificationTime);
  if (!(isShared || hasChanged)) return false;
  yield* race([call(startFetchServerDocumentation, id, true), delay(PATIENCE)]);
  return true;
}
