import { call, put, select } from 'typed-redux-saga';
import { AerowyndError } from '@/core/errors';
import { generateUnsavedId, isServerRegisteredId } from '@/core/ids';
import { logException } from '@/core/logging';
import {
  checkInstantMissionFlightLogs,
  completeInstantMission,
  finishFlyingInstantMission,
} from '@/features/instantMission/actions';
import { abortSortie, endSortie } from '@/features/missionDetails/actions/flights';
import { storeMission, updateNextStep } from '@/features/missions/actions/run';
import { hasMissionEnded } from '@/features/missions/rules/status';
import { getMissionById, getSelectedOrg } from '@/features/missions/selectors/list';
import { getMissionResultById, getPresentMissionId } from '@/features/missions/selectors/results';
import { getCurrentMissionId } from '@/features/missions/selectors/selection';
import type { MissionId } from '@/features/missions/types';
import { MissionMainStep } from '@/features/missionWorkflow/types';
import type { FileStat } from '@/platform/files/types';
import type { RootState } from '@/store/rootState';
import { storeFlightLog, syncFlightLogs, updateDeviceFlightLogSummary, updateIsSearchingForLogs } from '../../actions';
import { toFlightLog } from '../../rules/logFiles';
import { findFlightAt } from '../../rules/owners';
import { isBetween } from '../../rules/times';
import { getFindingDevice, getStoredSortieFlightLogs } from '../../selectors';
import { listFlightLogFiles } from '../../service/folders';
import { copyFlightLog, mayCollectLogs } from '../../service/logFiles';
import type { DeviceFlightLogSummary } from '../../types';
import { getDjiLogFileDirectories } from '../getDjiLogFileDirectories';

export const collectionTriggers = [
  endSortie,
  abortSortie,
  updateNextStep,
  storeMission,
  finishFlyingInstantMission,
  completeInstantMission,
  checkInstantMissionFlightLogs,
];
type Trigger = ReturnType<(typeof collectionTriggers)[number]>;

/** Call this again after every wait, because the mission may get its server id at any time. */
const getResult = (state: RootState, missionId: MissionId | null) => {
  const result = getMissionResultById(state, getPresentMissionId(state, missionId));
  if (!result) throw new AerowyndError('The mission whose logs are looked for is not on the device');
  return result;
};

function* collectFile(file: FileStat, missionId: MissionId) {
  const before = yield* select(getResult, missionId);
  const stored = yield* select(getStoredSortieFlightLogs);
  if (stored.some((log) => log.missionId === before.id && log.originalPath === file.path)) return;

  const organisationId = (yield* select(getMissionById, before.id))?.organisationId ?? (yield* select(getSelectedOrg));
  if (!isServerRegisteredId(organisationId)) throw new AerowyndError('No organisation is selected');
  const id = generateUnsavedId();
  const log = toFlightLog(file, { id, entityType: 'Sortie', organisationId, ...(yield* select(getFindingDevice)) });
  yield* call(copyFlightLog, log);

  const result = yield* select(getResult, missionId);
  const flight = findFlightAt(result.sorties, file.lastModified);
  yield* put(
    storeFlightLog({
      ...log,
      description: flight ? `Flight ${flight.number} flight log` : `${id}: unassociated flight log`,
      missionId: result.id,
      sortieId: flight?.id ?? flight?.unsavedId ?? null,
    }),
  );
}

function* collect(action: Trigger, summary: DeviceFlightLogSummary) {
  if (updateNextStep.match(action) && action.payload.nextMainStep !== MissionMainStep.POST_MISSION) return;
  if (!(yield* call(mayCollectLogs))) return;
  // "Check now" passes no id for a mission that was made offline.
  const missionId = action.payload.missionId ?? (yield* select(getCurrentMissionId));
  const { id, actualStartTime, actualEndTime } = yield* select(getResult, missionId);
  if (!actualStartTime) return;

  const folders = yield* call(getDjiLogFileDirectories);
  yield* put(updateIsSearchingForLogs(true));
  for (const folder of folders) {
    try {
      const found = yield* call(listFlightLogFiles, folder);
      if (!found) continue;
      summary[folder] = { count: found.length };
      const end = actualEndTime ? Date.parse(actualEndTime) : Date.now();
      for (const file of found)
        if (isBetween(file.lastModified, Date.parse(actualStartTime), end)) yield* call(collectFile, file, id);
    } catch (failure) {
      yield* call(logException, failure, 'file-loop:doRetrieveLocalFlightLogFiles');
    }
  }
}

/** Copies the logs that drone apps have written during a mission, each for the flight that was in the air. */
export function* doRetrieveLocalFlightLogFiles(action: Trigger) {
  // The end of a mission is a trigger too, because not every workflow has steps after the last flight.
  if (storeMission.match(action) && !hasMissionEnded(action.payload.status)) return;
  const summary: DeviceFlightLogSummary = {};
  try {
    yield* call(collect, action, summary);
  } catch (failure) {
    yield* call(logException, failure, 'SAGA:doRetrieveLocalFlightLogFiles');
  } finally {
    yield* put(updateIsSearchingForLogs(false));
  }
  yield* put(updateDeviceFlightLogSummary(summary));
  if (completeInstantMission.match(action)) yield* put(syncFlightLogs(action.payload.missionId));
}
