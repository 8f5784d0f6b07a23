import { chunk, omit, uniq } from 'es-toolkit';
import { all, call, delay, put, race, type SagaGenerator, select } from 'typed-redux-saga';
import { getRequestHeaders, type RequestHeaders } from '@/api/headers';
import { fetchMission } from '@/api/missions';
import { STATUS_PRIORITY } from '@/core/constants/missions';
import { IDS_PER_REQUEST } from '@/core/constants/requests';
import { AerowyndError, Severity } from '@/core/errors';
import { logMessage } from '@/core/logging';
import { indexById } from '@/core/selecting';
import {
  startMissionListLoading,
  startMissionResultsMissingMissionCheckLoading,
  stopMissionResultsBackupLoading,
  stopMissionResultsIsDraftSyncing,
} from '@/features/asyncState/actions';
import { removeSentAttachments } from '@/features/attachments/actions';
import { getDeviceUniqueId, getNetworkConnected } from '@/features/device/selectors';
import { clearMissingMission, setHasMissingMission } from '@/features/missions/actions/copies';
import {
  deleteMissionByMissionId,
  missionListFetched,
  missionsUpdateFailed,
  updateMissions,
} from '@/features/missions/actions/list';
import { postMissionData } from '@/features/missions/actions/sync';
import { isServerId } from '@/features/missions/rules/ids';
import { outlivesRefresh } from '@/features/missions/rules/merge/unsent';
import { isFinalisedOrDeleted, isPastReadyToFly } from '@/features/missions/rules/status';
import { getArchivedMissionResults, getGoneMissionsWithFiles } from '@/features/missions/selectors/archived';
import { getMissionList } from '@/features/missions/selectors/list';
import {
  getDirtyDoneMissionResults,
  getHasMissingMission,
  getMissionResultList,
  getTemporaryMissionFromMissionResults,
} from '@/features/missions/selectors/results';
import { getCurrentMissionId } from '@/features/missions/selectors/selection';
import { type DisplayableMission, type MissionId, type MissionResult, MissionType } from '@/features/missions/types';
import { updateOpenPlanFromCopy } from '@/features/planMission/sagas/opening/openPlans';
import { getHasRunningMission, getScreenIsInPlanning } from '@/navigation/service/routeSelectors';
import { getRefusal } from '../../rules/refusals';
import { maybeBackupData } from '../backups/maybeBackupData';
import { FETCH_MISSION_LIMIT } from '../merge/fetchMissionById';
import { startSyncAllMissions } from '../runs/startSyncAllMissions';
import { syncRunningMission } from '../runs/syncRunningMission';
import { doFetchMissions } from './doFetchMissions';
import { doFetchSpecificMissions } from './doFetchSpecificMissions';
import { type MissionIndex, sortOutMissions } from './sortOutMissions';

/** An instant mission is listed only while it runs. */
const isListed = ({ type, status }: DisplayableMission) =>
  type !== MissionType.INSTANT_MISSION || STATUS_PRIORITY.STARTED.includes(status);

function* fetchServerMissions(headers: RequestHeaders) {
  const { success, timeout } = yield* call(doFetchMissions, headers);
  if (timeout) throw new AerowyndError('Fetch missions timeout');
  if (!success) throw new AerowyndError('Fetch missions failed');
  return success.filter(isListed);
}

/** `unansweredIds` are the missions that could not be fetched. */
type Found = { missions: DisplayableMission[]; unansweredIds: MissionId[] };

function* fetchByIds(missionId: number[], headers: RequestHeaders): SagaGenerator<Found> {
  try {
    const { success } = yield* call(doFetchSpecificMissions, headers, { missionId });
    if (success) return { missions: success, unansweredIds: [] };
  } catch (failure) {
    yield* call(logMessage, failure, Severity.Warning);
  }
  return { missions: [], unansweredIds: missionId };
}

/** Fetches the missions that the server's list lacks although they are begun or hold unsent work here. */
function* fetchMissingMissions(serverMissions: DisplayableMission[], headers: RequestHeaders): SagaGenerator<Found> {
  const listed = indexById(serverMissions);
  const missingIds = (yield* select(getMissionResultList))
    .filter((result) => !listed.has(result.id) && (outlivesRefresh(result) || isPastReadyToFly(result.status)))
    .map(({ id }) => id)
    .filter(isServerId);
  // Ended instant missions are never in the list, so these can be hundreds until the office finalises them.
  const replies = yield* all(chunk(missingIds, IDS_PER_REQUEST).map((ids) => call(fetchByIds, ids, headers)));
  return {
    missions: replies.flatMap(({ missions }) => missions),
    unansweredIds: replies.flatMap(({ unansweredIds }) => unansweredIds),
  };
}

/** `known` is the list as it was before the request. */
type Previous = { results: MissionResult[]; list: DisplayableMission[]; known: MissionIndex };

/**
 * Stores the fetched missions. `unknownIds` are missions about which the replies say nothing. They stay as they are,
 * like all missions that hold unsent work.
 */
function* storeMissions(fetched: DisplayableMission[], unknownIds: MissionId[], previous: Previous) {
  const records = fetched.map((mission) => omit(mission, ['documentation', 'requiredDocumentation']));
  const { readable, unreadableIds } = yield* call(sortOutMissions, records, previous.known);
  const stored = indexById(readable);
  const withWork = previous.results.filter(outlivesRefresh).map(({ id }) => id);
  const keptIds = uniq([...withWork, ...unknownIds, ...unreadableIds]).filter(
    (id) => isServerId(id) && !stored.has(id),
  );
  yield* put(updateMissions(readable, (yield* select(getDeviceUniqueId)) ?? '', keptIds));
  yield* put(missionListFetched(new Date().toISOString()));
  if (unreadableIds.length > 0) yield* put(missionsUpdateFailed()); // tells the crew that the list is incomplete
}

function* removeArchivedMissions(serverMissions: DisplayableMission[]) {
  const listed = indexById(serverMissions);
  for (const { id } of yield* select(getArchivedMissionResults))
    if (!listed.has(id)) yield* put(deleteMissionByMissionId(id));
}

/** Removes the files of missions that have left the device. The next refresh may bring back those in `returningIds`. */
function* removeLeftFiles(returningIds: MissionId[]) {
  const goneIds = (yield* select(getGoneMissionsWithFiles)).filter((id) => !returningIds.includes(id));
  if (goneIds.length > 0) yield* put(removeSentAttachments(goneIds));
}

/** Whether the user has yet to decide about the open plan, because the server has lost its mission. */
function* isPlanUndecided() {
  const plan = yield* select(getTemporaryMissionFromMissionResults);
  return plan?.id === (yield* select(getCurrentMissionId)) && (yield* select(getScreenIsInPlanning));
}

/** Whether the server has lost the mission, or the user the access to it. Without an answer it is not gone. */
function* isGone(missionId: number, headers: RequestHeaders): SagaGenerator<boolean> {
  try {
    const { mission } = yield* race({
      mission: call(fetchMission, missionId, headers),
      late: delay(FETCH_MISSION_LIMIT),
    });
    return isFinalisedOrDeleted(mission?.status);
  } catch (failure) {
    yield* call(logMessage, failure, Severity.Warning);
    return [403, 404].includes(Number(getRefusal(failure)));
  }
}

/** If the server has lost the mission that is open in planning, the user is asked what to do with the plan. */
function* checkPlannedMission(headers: RequestHeaders, previous: Previous) {
  const missionId = yield* select(getCurrentMissionId);
  if (!isServerId(missionId)) return;
  // A draft with unsent edits has already been fetched by its id, so its working copy has the server's status.
  const held = (yield* select(getMissionResultList)).find(({ id }) => id === missionId);
  if (!(held ? isFinalisedOrDeleted(held.status) : yield* call(isGone, missionId, headers))) return;
  // The user may have opened another plan in the meantime.
  if ((yield* select(getCurrentMissionId)) !== missionId || !(yield* select(getScreenIsInPlanning))) return;
  const isPlanned = ({ id }: { id: unknown }) => id === missionId;
  yield* put(setHasMissingMission(true, previous.results.find(isPlanned), previous.list.find(isPlanned)));
}

function* sendChanges() {
  if (!(yield* select(getHasRunningMission))) {
    yield* call(startSyncAllMissions);
    return;
  }
  yield* call(syncRunningMission);
  for (const { id } of yield* select(getDirtyDoneMissionResults)) yield* put(postMissionData(id));
}

/** Makes one attempt to refresh the mission list. Fails unless the whole list has arrived. */
export function* doRefreshMissionsCore() {
  yield* put(startMissionListLoading());
  if (!(yield* call(isPlanUndecided))) yield* put(clearMissingMission());
  yield* put(stopMissionResultsIsDraftSyncing());
  yield* put(stopMissionResultsBackupLoading());
  if (!(yield* select(getNetworkConnected))) throw new AerowyndError('Disconnected network');

  const headers = yield* call(getRequestHeaders);
  const known = indexById(yield* select(getMissionList));
  const serverMissions = yield* call(fetchServerMissions, headers);
  const isInPlanning = yield* select(getScreenIsInPlanning);
  yield* call(maybeBackupData);
  if (isInPlanning) yield* put(startMissionResultsMissingMissionCheckLoading());
  const missing = yield* call(fetchMissingMissions, serverMissions, headers);
  const fetched = [...serverMissions, ...missing.missions];

  const previous = { results: yield* select(getMissionResultList), list: yield* select(getMissionList), known };
  // Missions that were created after the list was requested are not in it.
  const postedIds = previous.list.map(({ id }) => id).filter((id) => !known.has(id));
  // A mission that has left the device since, such as a backup's source, must not come back in its old state.
  const held = indexById([...previous.list, ...previous.results]);
  const hasLeft = (id: MissionId) => known.has(id) && !held.has(id);
  yield* call(
    storeMissions,
    fetched.filter(({ id }) => !hasLeft(id)),
    [...missing.unansweredIds, ...postedIds],
    previous,
  );
  yield* call(updateOpenPlanFromCopy);
  if (isInPlanning && !(yield* select(getHasMissingMission))) yield* call(checkPlannedMission, headers, previous);
  yield* call(removeArchivedMissions, serverMissions);
  yield* call(removeLeftFiles, [...fetched.map(({ id }) => id), ...missing.unansweredIds]);
  try {
    yield* call(sendChanges);
  } catch (failure) {
    yield* call(logMessage, failure, Severity.Warning);
  }
}
