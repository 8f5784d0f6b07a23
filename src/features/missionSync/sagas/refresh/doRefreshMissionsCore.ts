import { omit, uniq } from 'es-toolkit';
import { call, delay, put, race, type SagaGenerator, select } from 'typed-redux-saga';
import { getRequestHeaders, type RequestHeaders } from '@/api/headers';
import { fetchMission } from '@/api/missions';
import { STATUS_PRIORITY } from '@/core/constants/missions';
import { AerowyndError, Severity } from '@/core/errors';
import { logMessage } from '@/core/logging';
import { indexById } from '@/core/selecting';
import {
  startMissionListLoading,
  startMissionResultsMissingMissionCheckLoading,
  stopMissionResultsBackupLoading,
  stopMissionResultsIsDraftSyncing,
} from '@/features/asyncState/actions';
import { getDeviceUniqueId, getNetworkConnected } from '@/features/device/selectors';
import { clearMissingMission, setHasMissingMission } from '@/features/missions/actions/copies';
import { deleteMissionByMissionId, missionListFetched, updateMissions } from '@/features/missions/actions/list';
import { postMissionData } from '@/features/missions/actions/sync';
import { isServerId } from '@/features/missions/rules/ids';
import { outlivesRefresh } from '@/features/missions/rules/merge/unsent';
import { isFinalisedOrDeleted, isPastReadyToFly } from '@/features/missions/rules/status';
import { getArchivedMissionResults } from '@/features/missions/selectors/archived';
import { getMissionList } from '@/features/missions/selectors/list';
import {
  getDirtyDoneMissionResults,
  getHasMissingMission,
  getMissionResultList,
  getTemporaryMissionFromMissionResults,
} from '@/features/missions/selectors/results';
import { getCurrentMissionId } from '@/features/missions/selectors/selection';
import { type DisplayableMission, type MissionId, type MissionResult, MissionType } from '@/features/missions/types';
import { followOffice } from '@/features/planMission/sagas/opening/openPlans';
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

/** Missions that the list lacks while the device holds work on them, and the ids of those that cannot be had now. */
function* fetchMissingMissions(serverMissions: DisplayableMission[], headers: RequestHeaders) {
  const listed = indexById(serverMissions);
  const missionId = (yield* select(getMissionResultList))
    .filter((result) => !listed.has(result.id) && (outlivesRefresh(result) || isPastReadyToFly(result.status)))
    .map(({ id }) => id)
    .filter(isServerId);
  if (missionId.length === 0) return { missions: [], unansweredIds: [] };
  try {
    const { success } = yield* call(doFetchSpecificMissions, headers, { missionId });
    if (success) return { missions: success, unansweredIds: [] };
  } catch (failure) {
    yield* call(logMessage, failure, Severity.Warning);
  }
  return { missions: [], unansweredIds: missionId };
}

/** `known` is the list as it was before the request. */
type Previous = { results: MissionResult[]; list: DisplayableMission[]; known: MissionIndex };

/** `unknownIds` names missions of which the replies tell nothing. They stay as they are, as do all that hold work. */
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
}

function* removeArchivedMissions(serverMissions: DisplayableMission[]) {
  const listed = indexById(serverMissions);
  for (const { id } of yield* select(getArchivedMissionResults))
    if (!listed.has(id)) yield* put(deleteMissionByMissionId(id));
}

/** The plan that was open when the server lost its mission is held for the user's decision alone. */
function* isPlanUndecided() {
  const plan = yield* select(getTemporaryMissionFromMissionResults);
  return plan?.id === (yield* select(getCurrentMissionId)) && (yield* select(getScreenIsInPlanning));
}

/** A mission that the user no longer has access to is gone as well. Without an answer the plan stays as it is. */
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

/** The mission open in planning may be gone from the server: the user then decides what becomes of the plan. */
function* checkPlannedMission(headers: RequestHeaders, previous: Previous) {
  const missionId = yield* select(getCurrentMissionId);
  if (!isServerId(missionId)) return;
  // A draft with unsent edits has been asked for by its id, and is held with the status that the server told.
  const held = (yield* select(getMissionResultList)).find(({ id }) => id === missionId);
  if (!(held ? isFinalisedOrDeleted(held.status) : yield* call(isGone, missionId, headers))) return;
  // The question is about the plan that is open, which may be another one by now.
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

/** One attempt to refresh the mission list; it fails unless the whole list has arrived. */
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

  const previous = { results: yield* select(getMissionResultList), list: yield* select(getMissionList), known };
  // What has been posted since the list was asked for is not in it.
  const postedIds = previous.list.map(({ id }) => id).filter((id) => !known.has(id));
  // What has left the device since, as the source of a backup does, would come back as it was before.
  const held = indexById([...previous.list, ...previous.results]);
  const hasLeft = (id: MissionId) => known.has(id) && !held.has(id);
  yield* call(
    storeMissions,
    [...serverMissions, ...missing.missions].filter(({ id }) => !hasLeft(id)),
    [...missing.unansweredIds, ...postedIds],
    previous,
  );
  yield* call(followOffice);
  if (isInPlanning && !(yield* select(getHasMissingMission))) yield* call(checkPlannedMission, headers, previous);
  yield* call(removeArchivedMissions, serverMissions);
  try {
    yield* call(sendChanges);
  } catch (failure) {
    yield* call(logMessage, failure, Severity.Warning);
  }
}
