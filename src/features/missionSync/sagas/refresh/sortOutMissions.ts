import { call, select } from 'typed-redux-saga';
import { isSame } from '@/core/isSame';
import { logException } from '@/core/logging';
import { indexById } from '@/core/selecting';
import { getDeviceUniqueId } from '@/features/device/selectors';
import { newRemoteMissionToMissionResult } from '@/features/missions/rules/conversion';
import { isServerId } from '@/features/missions/rules/ids';
import { sameInstant } from '@/features/missions/rules/instants';
import { laterRecord } from '@/features/missions/rules/merge/changes';
import { mergeServerMission } from '@/features/missions/rules/merge/mergeMissionResult';
import { getMissionList } from '@/features/missions/selectors/list';
import { getMissionResultIndex } from '@/features/missions/selectors/results';
import type { DisplayableMission, MissionId } from '@/features/missions/types';

export type MissionIndex = ReturnType<typeof indexById<DisplayableMission>>;

/**
 * Returns the records to store: for each mission the later of the fetched and the stored one. One that can't be
 * converted or merged is reported and left out, so that the others can be stored. `known` is the list before the
 * request.
 */
export function* sortOutMissions(fetched: DisplayableMission[], known: MissionIndex) {
  const list = indexById(yield* select(getMissionList));
  const results = yield* select(getMissionResultIndex);
  const deviceIdentifier = (yield* select(getDeviceUniqueId)) ?? '';
  const readable: DisplayableMission[] = [];
  const unreadableIds: MissionId[] = [];
  for (const record of fetched) {
    const held = list.get(record.id);
    const result = results.get(record.id);
    const mission = laterRecord(held, record, known.get(record.id));
    const isMergedAlready =
      result && sameInstant(result.modificationTime, mission.modificationTime) && isSame(held, mission);
    if (held && isMergedAlready) {
      readable.push(held);
      continue;
    }
    try {
      if (!isServerId(mission.id)) throw new TypeError('The mission has no id');
      const copy = newRemoteMissionToMissionResult(mission, deviceIdentifier);
      mergeServerMission(mission, result ?? copy, deviceIdentifier); // a new copy is merged too when it is stored
      readable.push(mission);
    } catch (failure) {
      unreadableIds.push(record.id);
      yield* call(logException, failure, `SAGA:sortOutMissions - Mission ${record.id}`);
    }
  }
  return { readable, unreadableIds };
}
