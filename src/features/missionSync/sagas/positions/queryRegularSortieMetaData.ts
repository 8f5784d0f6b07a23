import type { Action } from '@reduxjs/toolkit';
import { call, race, take } from 'typed-redux-saga';
import { isLocationError } from '@/features/device/actions';
import { abortSortie, endSortie, skipSortie, type startSortie } from '@/features/missionDetails/actions/flights';
import { storeCompletedMission, storeMission } from '@/features/missions/actions/run';
import { isMissionCompletedOrCancelled } from '@/features/missions/rules/status';
import type { MissionId } from '@/features/missions/types';
import { setupRegularPositionListener } from './setupRegularPositionListener';
import { getCurrentFlightStart, storeSortieSample } from './storeSortieSample';

/** A mission may be cancelled while its flight is in the air. */
const endsMission = (missionId: MissionId) => (action: Action) =>
  (storeMission.match(action) || storeCompletedMission.match(action)) &&
  action.payload.missionId === missionId &&
  isMissionCompletedOrCancelled(action.payload.status);

/** Notes where the device is while a flight lasts. */
export function* queryRegularSortieMetaData({ payload: { missionId } }: ReturnType<typeof startSortie>) {
  const startTime = yield* call(getCurrentFlightStart, missionId);
  const positions = yield* call(setupRegularPositionListener);
  try {
    while (true) {
      const { sample } = yield* race({
        sample: take(positions),
        isOver: take([endSortie.type, abortSortie.type, skipSortie.type]),
        isMissionOver: take(endsMission(missionId)),
      });
      if (!sample) return;
      if (!isLocationError(sample)) yield* call(storeSortieSample, missionId, startTime, sample);
    }
  } finally {
    positions.close();
  }
}
