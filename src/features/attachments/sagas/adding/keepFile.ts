import { call, put, select } from 'typed-redux-saga';
import { sendSoon } from '@/features/missionSync/sagas/runs/sendSoon';
import { writeState } from '@/features/missionSync/sagas/writeState';
import { isServerId } from '@/features/missions/rules/ids';
import { getPresentMissionId } from '@/features/missions/selectors/results';
import type { MissionId } from '@/features/missions/types';
import type { RootState } from '@/store/rootState';
import { storeAttachment } from '../../actions';
import { missionIdOf } from '../../rules/owners';
import { madeOnDevice } from '../../rules/records';
import { takeIntoFolder } from '../../service/attachmentFiles';
import type { InitialisedAttachment } from '../../types';

/** The mission may have got its server id while the camera or a picker was open. */
const withPresentIds = (state: RootState, given: InitialisedAttachment): InitialisedAttachment => {
  const present = (id?: MissionId | null) => getPresentMissionId(state, id) ?? null;
  if (given.entityType === 'Sortie') return { ...given, missionId: present(given.missionId) ?? undefined };
  const linked = present(given.description);
  return isServerId(linked)
    ? { ...given, entityId: linked, description: null }
    : { ...given, entityId: present(given.entityId) };
};

/** Makes a file an attachment that waits for its upload. */
export function* keepFile(given: InitialisedAttachment) {
  const path = yield* call(takeIntoFolder, given.uri, given.unsavedId, given.contentType);
  const record = madeOnDevice(yield* select(withPresentIds, given), path);
  yield* put(storeAttachment([record]));
  yield* call(writeState);
  const missionId = missionIdOf(record);
  if (missionId) yield* call(sendSoon, missionId);
}
