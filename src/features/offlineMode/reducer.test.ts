import { changeOrganisation } from '@/features/missions/actions/list';
import { MissionStatus } from '@/features/missions/types';
import { updateOrgBatterySets } from '@/features/organisations/actions';
import type { BatterySet } from '@/features/planMission/types';
import { buildMission, DEVICE_ID, minute } from '@/testing/builders';
import * as actions from './actions';
import { offlineModeReducer } from './reducer';
import {
  initialOfflineModeState,
  type OfflineMissionCandidate,
  OfflineModeStatus,
  type WorkflowRequiredDocumentation,
} from './types';

type Action = Parameters<typeof offlineModeReducer>[1];
const play = (...played: Action[]) => played.reduce(offlineModeReducer, initialOfflineModeState);

const draft = (missionId: string, name = missionId) =>
  ({ missionId, unsavedMissionId: missionId, name }) as OfflineMissionCandidate;
const workflow = { workflowId: 3 } as WorkflowRequiredDocumentation;
const begun = actions.updateOfflineModeStatus(5, OfflineModeStatus.SYNCING);

test('the data of a download is kept when a later one fails', () => {
  const state = play(
    begun,
    updateOrgBatterySets(5, [{ id: 41 } as BatterySet]),
    actions.updateWorkflowDocumentations(5, [workflow]),
    actions.updateOfflineModeStatus(5, OfflineModeStatus.SYNCED, minute(1)),
    begun,
    actions.updateOfflineModeStatus(5, OfflineModeStatus.LAST_SYNCED),
  );
  expect(state.offlineMissionPlanningDetailsList).toEqual([
    {
      organisationId: 5,
      status: OfflineModeStatus.LAST_SYNCED,
      organisationBatterySets: [{ id: 41 }],
      workflowDocumentations: [workflow],
      offlineMissionCandidates: [],
      lastDownloadTime: minute(1),
    },
  ]);
});

test('a mission planned offline is kept until the server knows that it has ended', () => {
  const posted = buildMission({ id: 12, status: MissionStatus.READY_TO_FLY, organisationId: 5 });
  const stored = [
    begun,
    actions.updateOfflineMissionDraft(5, draft('a', 'Pier')),
    actions.updateOfflineMissionDraft(5, draft('b')),
    actions.updateOfflineMissionDraft(5, draft('a', 'Bridge')),
    actions.updatePostedOfflineMissionCandidate('a', posted, DEVICE_ID),
  ];
  const candidatesAfter = (...more: Action[]) =>
    play(...stored, ...more).offlineMissionPlanningDetailsList[0]?.offlineMissionCandidates;
  expect(candidatesAfter()).toEqual([
    { missionId: 12, unsavedMissionId: 'a', name: 'Bridge', status: MissionStatus.READY_TO_FLY },
    draft('b'),
  ]);
  expect(candidatesAfter(actions.removeSyncedOfflineMission(12, 5))).toEqual([draft('b')]);
});

test('an organisation that was never prepared gets no entry', () => {
  const state = play(
    updateOrgBatterySets(5, []),
    actions.updateWorkflowDocumentations(5, [workflow]),
    actions.updateOfflineMissionDraft(5, draft('a')),
  );
  expect(state).toBe(initialOfflineModeState);
});

test.each([
  ['its planning ends', actions.updateOfflineMission({ ...buildMission(), unsavedMissionId: 'a' }, true), undefined],
  ['it is only saved', actions.updateOfflineMission({ ...buildMission(), unsavedMissionId: 'a' }), 3],
  ['the organisation changes', changeOrganisation(6, 5), undefined],
])("a draft's workflow after %s", (_, action, expected) => {
  const state = play(actions.updateSelectedOfflineMissionWorkflowId(workflow, 'a', []), action);
  expect(state.selectedOfflineMissionWorkflowId).toBe(expected);
});
