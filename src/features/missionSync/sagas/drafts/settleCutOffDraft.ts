import { omit } from 'es-toolkit';
import { call, put, select } from 'typed-redux-saga';
import { generateUnsavedId } from '@/core/ids';
import { getMissionResponses } from '@/features/documentation/selectors';
import { preserveMissingMission, updateMissionResult } from '@/features/missions/actions/copies';
import { refreshMissionList } from '@/features/missions/actions/list';
import { getMissionById } from '@/features/missions/selectors/list';
import { getMissionResultById } from '@/features/missions/selectors/results';
import type { MissionId, MissionResult } from '@/features/missions/types';
import { toPreservedCopies } from '@/features/planMission/rules/form/missingMission';
import { toOpenPlan } from '@/features/planMission/rules/storedPlan';
import { getCrewOfClone } from '@/features/planMission/sagas/opening/doCloneMission';
import { askCrew } from '../askCrew';

function* saveAsNewMission(cutOff: MissionResult) {
  const { newMissionDetails: draft, newMissionLocation: location } = toOpenPlan(cutOff);
  const { result, listed } = toPreservedCopies(generateUnsavedId(), {
    draft: { ...draft, missionCrew: yield* select(getCrewOfClone, draft) },
    location,
    jurisdiction: cutOff.jurisdiction,
    ruleset: cutOff.ruleset,
    // Messages stay with the original mission, which goes on.
    kept: omit(cutOff, ['discussions']),
    documentation: yield* select(getMissionResponses),
  });
  yield* put(preserveMissingMission(result, listed));
}

/**
 * Asks the user what to do with edits that were put aside because others have made the draft ready or ended it.
 * Returns whether that is settled.
 */
export function* settleCutOffDraft(missionId: MissionId | null) {
  if (!(yield* select(getMissionResultById, missionId))?.cutOffDraft) return true;
  const name = (yield* select(getMissionById, missionId))?.name ?? 'A mission';
  const question = `${name} is not in draft anymore. Do you want to clear your changes, or save them to a new mission?`;
  const answer = yield* call(askCrew, 'Changes Not Sent', question, ['Clear', 'Save']);
  const result = yield* select(getMissionResultById, missionId);
  if (!answer || !result?.cutOffDraft) return !result?.cutOffDraft;
  if (answer === 'Save') yield* call(saveAsNewMission, result.cutOffDraft);
  yield* put(updateMissionResult(omit(result, ['cutOffDraft'])));
  if (answer === 'Save') yield* put(refreshMissionList(true)); // sends the new mission
  return true;
}
