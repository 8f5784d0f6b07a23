import { put, select, take } from 'typed-redux-saga';
import { serverDocumentationRoot } from '@/features/documentation/sagas/root';
import { missionSyncRoot } from '@/features/missionSync/sagas/root';
import { completePlanningDocumentation } from '@/features/missions/actions/run';
import { type MissionId, MissionStatus } from '@/features/missions/types';
import { offlineModeRoot } from '@/features/offlineMode/sagas/root';
import { OfflineModeStatus, type WorkflowRequiredDocumentation } from '@/features/offlineMode/types';
import * as draft from '@/features/planMission/actions/draft';
import { giveUpQuestions } from '@/features/planMission/actions/gate';
import { initCircle } from '@/features/planMission/rules/flightArea';
import { PRE_SUBMIT } from '@/features/planMission/rules/presubmit';
import { planMissionRoot } from '@/features/planMission/sagas/root';
import { getAwaitedQuestions } from '@/features/planMission/selectors/flyGate';
import {
  type Authority,
  initialPlanMissionState,
  type MissionPlanningDetails,
  PlanMissionTitles,
} from '@/features/planMission/types';
import { buildCraft, buildFormResponse, buildMission, minute } from './builders';
import { signedIn } from './startApp';

/** Gives up the airspace check that a plan waits for. The open form would make it, but here there is none. */
function* giveUpAirspace() {
  while (true) {
    const { airspace } = yield* select(getAwaitedQuestions);
    if (airspace) yield* put(giveUpQuestions({ airspace }));
    yield* take('*');
  }
}

export const PLANNING_WATCHERS = [
  planMissionRoot,
  missionSyncRoot,
  offlineModeRoot,
  serverDocumentationRoot,
  giveUpAirspace,
];
export const PLAIN_WORKFLOW = 101;
export const APPROVED_WORKFLOW = 201;

const [{ role, person }] = buildMission().missionCrewDetails as [{ role: object; person: object }];
const details = {
  ...initialPlanMissionState.missionPlanningDetails[0],
  organisationId: 5,
  aircrafts: [buildCraft()],
  missionRoles: [role],
  personnel: [person],
  missionWorkflows: [
    { id: PLAIN_WORKFLOW, workflowId: 100, workflowName: 'Standard', expired: false },
    {
      id: APPROVED_WORKFLOW,
      workflowId: 200,
      workflowName: 'Approved',
      expired: false,
      delegatedAuthority: { requiresApproval: true } as Authority,
    },
  ],
} as MissionPlanningDetails;

const downloaded = {
  organisationId: 5,
  status: OfflineModeStatus.SYNCED,
  lastDownloadTime: minute(0),
  organisationBatterySets: [],
  offlineMissionCandidates: [],
  workflowDocumentations: [{ workflowId: 100, workflowVersionId: PLAIN_WORKFLOW } as WorkflowRequiredDocumentation],
};

/** The state of a phone that can plan missions; with `isOfflineReady` also without a connection. */
export const readyToPlan = (isOfflineReady: boolean) => ({
  ...signedIn,
  PlanMissionReducer: { missionPlanningDetails: [details] },
  OfflineModeReducer: { offlineMissionPlanningDetailsList: isOfflineReady ? [downloaded] : [] },
});

export const writeName = (name: string) =>
  draft.updateGeneralMissionDetails(PlanMissionTitles.TITLE_MISSION_NAME, name);

export const writeNotes = (notes: string) =>
  draft.updateGeneralMissionDetails(PlanMissionTitles.TITLE_CREW_NOTES, notes);

export const drawArea = (radius: number) =>
  draft.updateMissionLocation({ longitude: 151, latitude: -34 }, radius, [initCircle([151, -34], radius)]);

/** The actions by which a pilot fills in all that a plan needs to be flown. */
export const fillNewPlan = (name: string, workflow = PLAIN_WORKFLOW) => [
  draft.clearUpCurrentPlanningDetails(5),
  writeName(name),
  draft.updateGeneralMissionDetails(PlanMissionTitles.TITLE_WORKFLOW, workflow),
  draft.updateGeneralMissionDetails(PlanMissionTitles.TITLE_RPA, 21),
  draft.updateGeneralMissionDetails(PlanMissionTitles.TITLE_RPIC, { personId: 11, missionRoleId: 1 }),
  drawArea(50),
];

/** Saves the form of the first authority. When all forms are done, the answers are sent at once. */
export const savePlanningForm = (missionId: MissionId, value: string, areAllDone = false) => {
  const key = { requiringEntityType: 'AuthorityWorkflowVersion', requiringEntityId: 82 } as const;
  const submittedTime = new Date().toISOString();
  const response = buildFormResponse({
    ...key,
    step: PRE_SUBMIT,
    values: { 1: [value] },
    submittedTime,
    needsSync: true,
  });
  return completePlanningDocumentation(missionId, MissionStatus.DRAFT, null, PRE_SUBMIT, [response], areAllDone);
};
