import { call, put, select } from 'typed-redux-saga';
import { AerowyndError } from '@/core/errors';
import { getServerDocumentation } from '@/features/documentation/selectors';
import { startRegisterMissionPrimaryDevice } from '@/features/missionSync/sagas/deviceRoles/startRegisterMissionPrimaryDevice';
import { rekeyPresubmitResponses } from '@/features/missionSync/sagas/drafts/answers';
import { writeState } from '@/features/missionSync/sagas/writeState';
import { updateMissionResult } from '@/features/missions/actions/copies';
import { updateAdditionalDataMissionBatterySets, updateSingleMission } from '@/features/missions/actions/list';
import { isServerId } from '@/features/missions/rules/ids';
import { getMissionById, getMissionList } from '@/features/missions/selectors/list';
import { getMissionResultById } from '@/features/missions/selectors/results';
import { type MissionId, type MissionResult, MissionStatus } from '@/features/missions/types';
import { isSameNotam } from '@/features/notams/rules/identity';
import { toNotamIds } from '@/features/notams/rules/toNotamIds';
import { updateOfflineMission, updateOfflineMissionDraft } from '@/features/offlineMode/actions';
import { getOrgOfflineMissionPlanningDetails } from '@/features/offlineMode/selectors';
import type { OfflineMissionCandidate } from '@/features/offlineMode/types';
import { getOrgBatterySets } from '@/features/organisations/selectors';
import { toNewLocation } from '../../rules/commands';
import { completeOfflineMissionPlanning, toPlannedFields, withRecordsOf } from '../../rules/offlineDraft';
import { getUnsentPlanFields, type Plan } from '../../rules/storedPlan';
import { getPlanningDetailsOfPlan } from '../../selectors';
import type { MissionPlanningDetails } from '../../types';
import { fileOfflineDocumentation } from '../editing/fileOfflineDocumentation';
import { getStoredPlan, getSurroundings } from '../opening/openPlans';

function* markStarted(missionId: MissionId, fields: Partial<MissionResult>) {
  const approvals = (yield* select(getMissionResultById, missionId))?.approvals ?? [];
  yield* call(rekeyPresubmitResponses, missionId, approvals, { needsSync: true });
  const result = yield* select(getMissionResultById, missionId);
  if (result)
    yield* put(updateMissionResult({ ...result, ...fields, status: MissionStatus.READY_TO_FLY, dirty: true }));
}

/** Starts a mission that the server does not know. Its candidate, which will create it there, now holds the plan. */
function* startNewMission(id: string, plan: Plan, details: MissionPlanningDetails, orgId: number) {
  // A clone must not use the id of its source's location, which may be elsewhere.
  const ids = { missionId: id, unsavedMissionId: id, locationId: null };
  const draft = { ...plan.newMissionDetails, ...ids };
  const location = toNewLocation(plan, yield* select(getSurroundings, id));
  const candidate: OfflineMissionCandidate = { ...draft, readyTime: new Date().toISOString(), location };
  const draftLocation = { ...plan.newMissionLocation, ...location, dirty: false };
  yield* call(markStarted, id, { draftDetails: draft, draftLocation, offlineCandidateDetails: candidate });
  yield* put(updateOfflineMissionDraft(orgId, candidate));
  const listed = (yield* select(getMissionList)).flatMap(({ notams }) => notams ?? []);
  const mission = {
    ...completeOfflineMissionPlanning(details, location, draft, null),
    ...toPlannedFields(details, draft),
    // A clone only has the ids of its NOTAMs. Their texts are in the list, with its source.
    notams: toNotamIds(draft.notams).map(
      (notam) => listed.find((one) => isSameNotam(one, notam)) ?? { ...notam, completeMessage: '' },
    ),
  };
  yield* put(updateOfflineMission({ ...mission, unsavedMissionId: id }, true));
  yield* call(startRegisterMissionPrimaryDevice, id);
}

/**
 * Starts a draft that the server knows. The list record keeps the server's workflow, because another one would look
 * like a change by the office.
 */
function* startSavedDraft(id: number, plan: Plan, details: MissionPlanningDetails) {
  const { newMissionDetails: draft, newMissionLocation: planned } = plan;
  const listed = yield* select(getMissionById, id);
  if (!listed) throw new AerowyndError('Mission not fetched');
  const { features } = toNewLocation(plan, yield* select(getSurroundings, id));
  const location = planned.dirty && listed.location ? { ...listed.location, features } : listed.location;
  const held = yield* select(getMissionResultById, id);
  yield* call(markStarted, id, {
    draftDetails: draft,
    editedFields: held && getUnsentPlanFields(held),
  });
  yield* put(
    updateSingleMission({
      ...listed,
      ...toPlannedFields(withRecordsOf(listed, details), draft),
      location,
      status: MissionStatus.READY_TO_FLY,
    }),
  );
}

/** Makes the draft ready to fly without the server, in its turn. Returns false if the device lacks its forms. */
export function* startOnDevice(draftId: MissionId) {
  const plan = yield* select(getStoredPlan, draftId);
  const details = yield* select(getPlanningDetailsOfPlan, plan.newMissionDetails);
  const orgId = details?.organisationId;
  if (!orgId) return false;
  const isFiled = yield* call(fileOfflineDocumentation, plan.newMissionDetails);
  if (!isFiled && !(isServerId(draftId) && (yield* select(getServerDocumentation))[draftId])) return false;

  if (isServerId(draftId)) yield* call(startSavedDraft, draftId, plan, details);
  else yield* call(startNewMission, draftId, plan, details, orgId);
  const cached = yield* select(getOrgBatterySets);
  const offline = yield* select(getOrgOfflineMissionPlanningDetails, orgId);
  yield* put(
    updateAdditionalDataMissionBatterySets(
      draftId,
      cached.length > 0 ? cached : (offline?.organisationBatterySets ?? []),
    ),
  );
  yield* call(writeState);
  return true;
}
