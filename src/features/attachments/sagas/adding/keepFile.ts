import { call, put, select } from 'typed-redux-saga';
import { sendSoon } from '@/features/missionSync/sagas/runs/sendSoon';
import { writeState } from '@/features/missionSync/sagas/writeState';
import { findOpened } from '@/features/missions/rules/flights/sortieTwins';
import { isServerId } from '@/features/missions/rules/ids';
import { getMissionResultById, getPresentMissionId } from '@/features/missions/selectors/results';
import type { MissionId } from '@/features/missions/types';
import type { RootState } from '@/store/rootState';
import { storeAttachment } from '../../actions';
import { flightOfFile, missionIdOf } from '../../rules/owners';
import { madeOnDevice } from '../../rules/records';
import { takeIntoFolder } from '../../service/attachmentFiles';
import type { InitialisedAttachment } from '../../types';

/**
 * Updates the ids: while the camera or a file picker was open, the mission may have got its server id, and the flight
 * other ids.
 */
const withPresentIds = (state: RootState, given: InitialisedAttachment): InitialisedAttachment => {
  const present = (id?: MissionId | null) => getPresentMissionId(state, id) ?? null;
  if (given.entityType === 'Sortie') {
    const missionId = present(given.missionId) ?? undefined;
    const flights = getMissionResultById(state, missionId)?.sorties ?? [];
    const flight = findOpened(flights, { ...flightOfFile(given), startTime: given.startTime });
    const ids = flight && { entityId: flight.id ?? null, entityUnsavedId: flight.unsavedId ?? null };
    return { ...given, ...ids, missionId };
  }
  const linked = present(given.description);
  return isServerId(linked)
    ? { ...given, entityId: linked, description: null }
    : { ...given, entityId: present(given.entityId) };
};

/** Adds a file to the attachments, where it waits to be uploaded. */
export function* keepFile(given: InitialisedAttachment) {
  const path = yield* call(takeIntoFolder, given.uri, given.unsavedId, given.contentType);
  const record = madeOnDevice(yield* select(withPresentIds, given), path);
  yield* put(storeAttachment([record]));
  yield* call(writeState);
  const missionId = missionIdOf(record);
  if (missionId) yield* call(sendSoon, missionId);
}
