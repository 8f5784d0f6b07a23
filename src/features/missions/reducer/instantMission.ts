import {
  correctInstantDuration,
  finishFlyingInstantMission,
  flyInstantMission,
  resetInstantMission,
  updateSetupInstantMission,
} from '@/features/instantMission/actions';
import { POST_MISSION, withDuration } from '@/features/instantMission/rules/steps';
import type { InstantMissionResult } from '@/features/instantMission/types';
import { MissionMainStep, MissionSubStep } from '@/features/missionWorkflow/types';
import { completePlanningDocumentation, storeMission } from '../actions/run';
import { nowToTheSecond } from '../rules/instants';
import { NO_BACKUP_MARK } from '../rules/merge/backupMark';
import { isReopenedBy, reduceMissionData } from '../rules/missionData';
import { at } from '../rules/missionStep';
import { type MissionId, type MissionResult, type MissionResultsState, MissionStatus } from '../types';
import { changeEntries, sliceReducer, withFields } from './slice';

/**
 * Copies the mark for backup from the working copy to the running instant mission, the only copy that some users see.
 */
export const followMark = (running: InstantMissionResult, results: MissionResult[]): InstantMissionResult => {
  const stored = results.find(({ id }) => id === running.id);
  if (!stored) return running;
  const { forBackup, forBackupMessage, originalMissionId, isReopened } = stored;
  const isOpenAgain = running.forBackup && !forBackup;
  return withFields(running, {
    ...{ forBackup, forBackupMessage, originalMissionId, isReopened },
    ...(isOpenAgain && { forDelete: false }),
  });
};

/**
 * Changes the working copy and keeps its previous state in `previousCopy`. If the server refuses the step, the mission
 * goes back to that state.
 */
const stepOn = (
  { missionResults, instantMissionResult }: MissionResultsState,
  missionId: MissionId,
  change: (result: MissionResult) => Partial<MissionResult>,
): Partial<MissionResultsState> => ({
  missionResults: changeEntries(
    missionResults,
    ({ id }) => id === missionId,
    (result) => ({
      ...result,
      ...change(result),
      ...NO_BACKUP_MARK,
      dirty: true,
      previousCopy: {
        ...result,
        step: instantMissionResult?.step,
        nextStep: instantMissionResult?.nextStep,
        dirty: true,
      },
    }),
  ),
});

export const reduceInstantMission = sliceReducer<MissionResultsState>((on) => {
  on([updateSetupInstantMission], (_, { missionResult }) => ({ instantMissionResult: missionResult }));
  on([resetInstantMission], ({ missionResults }, { missionId }) => ({
    instantMissionResult: undefined,
    missionResults: changeEntries(
      missionResults,
      ({ id }) => id === missionId,
      (result) => withFields(result, { previousCopy: null }),
    ),
  }));
  on([flyInstantMission], (state, { missionId }) =>
    stepOn(state, missionId, ({ actualStartTime }) => ({
      sorties: [],
      status: MissionStatus.FLYING,
      missionStep: at(MissionMainStep.PRE_MISSION, MissionSubStep.START_MISSION),
      actualStartTime: actualStartTime || nowToTheSecond(),
    })),
  );
  on([finishFlyingInstantMission], (state, { missionId }) =>
    stepOn(state, missionId, () => ({ status: MissionStatus.DONE_FLYING, backToFly: undefined })),
  );
  on([correctInstantDuration], ({ missionResults, instantMissionResult }, { missionId, duration }) => {
    const stored = missionResults.find(({ id }) => id === missionId);
    if (!stored) return {};
    // If the completion has failed, the crew has to repeat it. Until then the mission counts as DONE_FLYING.
    const status = MissionStatus.DONE_FLYING;
    const standing = { ...stored, status, isReopened: isReopenedBy(status, stored) };
    const corrected = withDuration(standing, instantMissionResult?.actualStartTime, duration);
    return {
      instantMissionResult: { ...corrected, ...POST_MISSION },
      missionResults: missionResults.map((result) => (result === stored ? corrected : result)),
    };
  });
  on([storeMission, completePlanningDocumentation], ({ instantMissionResult: running }, payload) => ({
    instantMissionResult: running?.id === payload.missionId ? reduceMissionData(running, payload) : running,
  }));
});
