import { call, delay, put, race, type SagaGenerator, select, take } from 'typed-redux-saga';
import { getRequestHeaders } from '@/api/headers';
import { fetchMission } from '@/api/missions';
import { CustomErrorMessage, CustomErrorName } from '@/core/constants/errorNames';
import { AerowyndError } from '@/core/errors';
import { logException } from '@/core/logging';
import { updateSingleMission } from '@/features/missions/actions/list';
import { laterRecord } from '@/features/missions/rules/merge/changes';
import { getMissionById } from '@/features/missions/selectors/list';
import type { DisplayableMission } from '@/features/missions/types';
import { handleErrorCode } from '@/store/sagas/handleErrorCode';
import { USER_LEAVES } from '@/store/sagas/withLogoutRace';
import { recordRefusal } from './recordRefusal';

/** Milliseconds. */
export const FETCH_MISSION_LIMIT = 20000;

function* ask(missionId: number) {
  const headers = yield* call(getRequestHeaders);
  return yield* call(fetchMission, missionId, headers);
}

/** Fetches a mission and stores it in the list. Fails if the user logs out or changes in the meantime. */
export function* fetchMissionById(missionId: number): SagaGenerator<DisplayableMission> {
  const atRequest = yield* select(getMissionById, missionId);
  try {
    const { mission: fetched } = yield* race({
      mission: call(ask, missionId),
      late: delay(FETCH_MISSION_LIMIT),
      userLeft: take(USER_LEAVES),
    });
    if (!fetched)
      throw Object.assign(new AerowyndError(CustomErrorMessage.FETCH_MISSION_BY_ID), { name: CustomErrorName.TIMEOUT });
    const listed = yield* select(getMissionById, missionId);
    const mission = laterRecord(listed, fetched, atRequest);
    if (mission !== listed) yield* put(updateSingleMission(mission));
    return mission;
  } catch (failure) {
    yield* call(recordRefusal, missionId, failure);
    yield* call(handleErrorCode, failure);
    yield* call(logException, failure, 'SAGA:fetchMissionById');
    throw failure;
  }
}
