import { recordReducer } from '@/core/recordReducer';
import { isDefect } from '@/features/maintenance/rules/signoff';
import type { ServiceabilitySignoff } from '@/features/maintenance/types';
import { MissionMainStep, MissionSubStep } from '@/features/missionWorkflow/types';
import * as actions from '../actions/run';
import { isReporting } from '../rules/flights/currentFlight';
import { nowToTheSecond } from '../rules/instants';
import { afterEdit, isPlanningOver, toCutOffDraft } from '../rules/merge/submission';
import { noteAnswerAfterEnd, reduceMissionData } from '../rules/missionData';
import { at, FLIGHT_RECORDS } from '../rules/missionStep';
import { isMissionCompleted } from '../rules/status';
import { type MissionResult, MissionStatus } from '../types';

export const reduceMissionRun = recordReducer<MissionResult>((on) => {
  const setStatus = (result: MissionResult, status: MissionStatus) => {
    result.status = status;
    result.dirty = true;
  };
  on([actions.activatePreDepartureMission], (result) => setStatus(result, MissionStatus.ACTIVATED));
  on([actions.preparedPreDepartureMission], (result) => setStatus(result, MissionStatus.PREPARED));
  on([actions.activateMission], (result) => {
    setStatus(result, MissionStatus.ON_SITE);
    result.actualStartTime = nowToTheSecond();
  });
  on([actions.startMission], (result) => {
    setStatus(result, MissionStatus.FLYING);
    result.sorties = [];
    result.actualStartTime ||= nowToTheSecond();
    result.missionStep = at(MissionMainStep.PRE_MISSION, MissionSubStep.START_MISSION);
  });
  on([actions.backToFly], (result) => {
    setStatus(result, MissionStatus.FLYING);
    result.backToFly = true;
    result.missionStep = FLIGHT_RECORDS;
  });
  on([actions.onPostMissionDocumentation], (result) => {
    setStatus(result, MissionStatus.DONE_FLYING);
    delete result.backToFly;
  });
  on([actions.calibrateMissionResultsStatus], (result, { status }) => setStatus(result, status));
  on([actions.updateNextStep], (result, { nextMainStep, nextSubStep }) => {
    const next = at(nextMainStep, nextSubStep);
    // After a takeover by another device the crew comes back to the forms, so it has not left them.
    const isLeft = !isReporting(next) && nextSubStep !== MissionSubStep.TAKEOVER_PRIMARY_ROLE;
    if (isReporting(result.missionStep) && isLeft) delete result.isReportBegun;
    result.missionStep = next;
  });
  on([actions.storeMission, actions.storeCompletedMission], (result, payload) => {
    Object.assign(result, reduceMissionData(result, payload));
  });
  on([actions.completePlanningDocumentation], (result, payload) => {
    if (!isPlanningOver(result)) {
      Object.assign(result, reduceMissionData(result, payload), { requestedEnd: afterEdit(result) });
      return;
    }
    const { step } = payload;
    const cutOffDraft = reduceMissionData(toCutOffDraft(result), { ...payload, status: MissionStatus.DRAFT });
    // The plan that is still open shows these answers. They are sent only if the user decides to keep the edits.
    result.formResponses[step] = cutOffDraft.formResponses[step]?.map((one) => ({ ...one, needsSync: false }));
    result.cutOffDraft = cutOffDraft;
  });
  on([actions.updateRpaServiceabilitySignoff], (result, { serviceabilitySignoff: signoff }) => {
    const signoffs = result.serviceabilitySignoff ?? [];
    // The crew signs off again at the end. Until then an RPA with a defect must not look serviceable.
    if (signoff === undefined) result.serviceabilitySignoff = signoffs.filter(isDefect);
    else if (signoff) result.serviceabilitySignoff = updateServiceabilitySignoff(signoffs, signoff);
    // Only a completion carries sign-offs, so a completed mission has to be sent again.
    if (signoff && isMissionCompleted(result.status))
      Object.assign(result, noteAnswerAfterEnd(result), { dirty: true });
  });
});

/** Keeps one sign-off for each RPA, whether it is listed or unlisted. */
const updateServiceabilitySignoff = (
  signoffs: ServiceabilitySignoff[],
  signoff: ServiceabilitySignoff,
): ServiceabilitySignoff[] => {
  const earlier =
    signoffs.find(({ rpaId }) => signoff.rpaId && rpaId === signoff.rpaId) ??
    signoffs.find(({ unlistedRpaId }) => signoff.unlistedRpaId && unlistedRpaId === signoff.unlistedRpaId);
  return earlier ? signoffs.map((entry) => (entry === earlier ? signoff : entry)) : [...signoffs, signoff];
};
