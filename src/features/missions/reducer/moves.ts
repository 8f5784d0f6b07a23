import { updatePostedOfflineMissionCandidate } from '@/features/offlineMode/actions';
import { listDifferences, markUnsent } from '@/features/planMission/rules/storedPlan';
import { missionDeletions, toDeletedId } from '../actions/deletions';
import { newRemoteMissionToMissionResult } from '../rules/conversion';
import { isReplyLost, type MissionMove, moveResult } from '../rules/moves';
import { type MissionResult, type MissionResultsState, MissionStatus } from '../types';
import { removeEntries, sliceReducer } from './slice';

/** Gives a draft its number. Fields that differ from the reply were edited since, and are marked as unsent. */
const moveDraft = (result: MissionResult, move: MissionMove): MissionResult => {
  const moved = moveResult(result, move);
  if (moved.status !== MissionStatus.DRAFT || !moved.draftDetails) return moved;
  const { postedOfflineMission, deviceIdentifier } = move;
  return markUnsent(
    moved,
    listDifferences(newRemoteMissionToMissionResult(postedOfflineMission, deviceIdentifier), moved),
  );
};

/** `held` is a copy that a refresh has already brought under the server's id. The device's own copy replaces it. */
const moveInList = (results: MissionResult[], held: MissionResult | undefined, move: MissionMove): MissionResult[] => {
  const { unsavedMissionId, postedOfflineMission, deviceIdentifier } = move;
  const others = results.filter((result) => result !== held);
  if (others.some(({ id }) => id === unsavedMissionId))
    return others.map((result) => (result.id === unsavedMissionId ? moveDraft(result, move) : result));
  const result = held ?? newRemoteMissionToMissionResult(postedOfflineMission, deviceIdentifier);
  return [...others, { ...result, unsavedMissionId }];
};

/** Changes the working copies when a mission gets its number from the server, and when it is deleted. */
export const reduceMoves = sliceReducer<MissionResultsState>((on) => {
  on([updatePostedOfflineMissionCandidate], ({ missionResults, instantMissionResult: running }, move) => {
    const { unsavedMissionId, postedOfflineMission } = move;
    const held = missionResults.find(({ id }) => id === postedOfflineMission.id);
    const isRepeat = held?.unsavedMissionId === unsavedMissionId;
    if (isRepeat || isReplyLost(held, unsavedMissionId)) return {};
    return {
      missionResults: moveInList(missionResults, held, move),
      instantMissionResult: running?.id === unsavedMissionId ? moveResult(running, move) : running,
    };
  });
  on(missionDeletions, ({ missionResults, instantMissionResult: running }, payload) => {
    const deletedId = toDeletedId(payload);
    const left = removeEntries(missionResults, ({ id }) => id === deletedId);
    return {
      missionResults: left,
      ...(typeof deletedId === 'string' && left.length < missionResults.length && { lastDeletedId: deletedId }),
      instantMissionResult: running?.id === deletedId ? undefined : running,
    };
  });
});
