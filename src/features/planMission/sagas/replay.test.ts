import { isEqual } from 'es-toolkit';
import { getPlanMissionStatus } from '@/features/asyncState/selectors';
import { attachmentsRoot } from '@/features/attachments/sagas/root';
import { maintenanceRoot } from '@/features/maintenance/sagas/root';
import { refreshMissionList } from '@/features/missions/actions/list';
import { activateMission, storeMission } from '@/features/missions/actions/run';
import { isServerId } from '@/features/missions/rules/ids';
import { toPlanId } from '@/features/missions/rules/moves';
import { getMissionList } from '@/features/missions/selectors/list';
import { getMissionResultList } from '@/features/missions/selectors/results';
import { type DisplayableMission, MissionStatus } from '@/features/missions/types';
import { WorkflowStep } from '@/features/missionWorkflow/types';
import { refreshAfterPlanning } from '@/features/organisations/rules/refreshAfterPlanning';
import { alerts } from '@/platform/alerts';
import { minute } from '@/testing/builders';
import { refusal } from '@/testing/fakeServer';
import {
  APPROVED_WORKFLOW,
  fillNewPlan,
  PLAIN_WORKFLOW,
  PLANNING_WATCHERS,
  readyToPlan,
  savePlanningForm,
  writeNotes,
} from '@/testing/planningPhone';
import { createDiary } from '@/testing/replay/diary';
import { handOver, handOverRoot } from '@/testing/replay/handOver';
import { createMaintenance } from '@/testing/replay/maintenance';
import { startPhone } from '@/testing/replay/phone';
import { createPhotos, type Device } from '@/testing/replay/photos';
import { AUTHORITY_WORKFLOWS, CREATE, CREATE_OFFLINE, createPlanningServer } from '@/testing/replay/planningServer';
import { playSeeds } from '@/testing/replay/playSeeds';
import { createRandom } from '@/testing/replay/random';
import { clearUpCurrentPlanningDetails, loadDraftData } from '../actions/draft';
import {
  createNewMission,
  initiateMissionApprovalsResubmit,
  initiateSaveDraftToMissionResult,
  removeDraftMission,
  updateDraftMissionWorkflow,
} from '../actions/saving';
import { isOpenApproval } from '../rules/presubmit';
import { getMissionApprovalsRequireResubmit, getNewMissionDetails } from '../selectors';
import { ApprovalStatus } from '../types';

jest.mock('@/features/organisations/rules/refreshAfterPlanning');

const WATCHERS = [...PLANNING_WATCHERS, attachmentsRoot, maintenanceRoot, handOverRoot];

/** Plays planning between app and server. The seed decides what the crew does, and what gets lost. */
const replay = async (seed: number) => {
  jest.useFakeTimers({ now: Date.parse(minute(0)) });
  jest
    .spyOn(alerts, 'show')
    .mockImplementation(
      async (_title, _message, buttons) => buttons?.find(({ text }) => text === 'Save')?.text ?? 'OK',
    );
  const random = createRandom(seed);
  const { chance, pick, next } = random;
  const platform = createPlanningServer();
  const diary = createDiary();
  /** The plans by their names. */
  const plans = new Map<unknown, { isDeleted?: boolean }>();
  const faults = new Set<string>();

  const device: Device = {
    dispatch: (action) => phone.dispatch(action),
    state: () => phone.state(),
    diary,
    missionOf: (id) => platform.missions.find((mission) => mission.id === id),
  };
  const photos = createPhotos(random, device);
  const maintenance = createMaintenance(device);
  const approvalsOf = (id: unknown) =>
    (platform.missions.find((mission) => mission.id === id)?.approvals ?? []).filter(isOpenApproval);
  const isPending = ({ status }: { status: ApprovalStatus }) => status === ApprovalStatus.PENDING;
  // Called on the way back to the list, from which the crew concludes that the open plan has been submitted.
  jest.mocked(refreshAfterPlanning).mockImplementation(() => {
    const approvals = approvalsOf(phone.select(getNewMissionDetails).missionId);
    if (approvals.filter(isPending).length < AUTHORITY_WORKFLOWS.length) faults.add('told as submitted');
    return refreshMissionList();
  });

  const phone = await startPhone(random, {
    watchers: WATCHERS,
    slices: readyToPlan(true),
    traffic: {
      routes: { ...platform.routes, ...photos.routes, ...maintenance.routes },
      creates: ({ name, body }) =>
        [CREATE, CREATE_OFFLINE].includes(name) ? (body as { mission: { name: string } }).mission.name : undefined,
      onReply: ({ name }, reply) => {
        if (name.endsWith('/submit') && isEqual(reply, refusal(409))) faults.add('submitted twice');
      },
    },
    diary,
    onRestart: photos.restart,
  });
  const results = () => phone.select(getMissionResultList);
  /** The missions that the crew works on, without the duplicates that lost replies have made. */
  const own = (status: MissionStatus) =>
    results().filter((result) => result.status === status && result.unsavedMissionId);

  const leave = () => {
    if (phone.select(getNewMissionDetails).name) phone.dispatch(initiateSaveDraftToMissionResult(true));
  };
  const resubmit = () => {
    const isWaiting = phone.select(getMissionApprovalsRequireResubmit);
    if (isWaiting) phone.dispatch(initiateMissionApprovalsResubmit());
    return isWaiting;
  };
  const plan = async (value: string) => {
    if (resubmit()) return;
    const { name, missionId, unsavedMissionId } = phone.select(getNewMissionDetails);
    const id = toPlanId(phone.select(getNewMissionDetails)) ?? '';
    const open = plans.get(name);
    const status = results().find((result) => result.id === id)?.status ?? MissionStatus.DRAFT;
    if (!open || open.isDeleted || status !== MissionStatus.DRAFT) {
      const draft = pick([undefined, ...own(MissionStatus.DRAFT)]);
      if (!draft) plans.set(value, {});
      const workflow = pick([PLAIN_WORKFLOW, APPROVED_WORKFLOW]);
      for (const action of draft ? [loadDraftData(draft, true)] : fillNewPlan(value, workflow)) phone.dispatch(action);
      return;
    }
    const drawn = next();
    if (drawn < 0.15) {
      await photos.act({ id, sorties: [] }, String(name));
      leave();
    } else if (drawn < 0.33) {
      diary.note(`notes of ${name}`, value);
      phone.dispatch(writeNotes(value));
      leave();
    } else if (drawn < 0.45) {
      leave();
      diary.note(`answer of ${name}`, value);
      phone.dispatch(savePlanningForm(id, value));
    } else if (drawn < 0.6) {
      leave();
      phone.dispatch(clearUpCurrentPlanningDetails(5));
    } else if (drawn < 0.67) {
      open.isDeleted = true;
      photos.deletePlan(String(name));
      maintenance.deletePlan(String(name));
      phone.dispatch(removeDraftMission(true, missionId, unsavedMissionId));
    } else {
      const starts = chance(0.7);
      phone.dispatch(isServerId(id) ? updateDraftMissionWorkflow(starts, id) : createNewMission(starts));
    }
  };
  const fly = () => {
    const { id, draftDetails } = pick(own(MissionStatus.READY_TO_FLY)) ?? {};
    if (!id || !plans.has(draftDetails?.name)) return;
    diary.note(`status of ${draftDetails?.name}`, MissionStatus.ON_SITE);
    maintenance.act(id, draftDetails?.name ?? undefined);
    phone.dispatch(activateMission(id));
    phone.dispatch(storeMission(id, MissionStatus.ON_SITE, undefined, WorkflowStep.WFS_PRE_MISSION, []));
  };

  /** The contacts that the office has entered, by mission. The crew never edits that field. */
  const contacts = new Map<unknown, string>();
  const officeNotes = (value: string) => {
    // The office edits only while the app sends nothing, or the app could overwrite the edit.
    const mission = phone.network.isIdle() ? pick(platform.missions) : undefined;
    if (!mission || mission.status === MissionStatus.DELETED) return;
    contacts.set(mission.id, value);
    platform.edit(mission, { emergencyContacts: value });
  };

  for (let i = 0; i < 150; i++) {
    if (seed % 4 === 0 && i > 40 && phone.network.hasRepliesUnderWay() && chance(0.1)) return handOver(random, phone);
    const drawn = next();
    const { saving, updating, removing } = phone.select(getPlanMissionStatus);
    if (drawn < 0.25 && !saving && !updating && !removing) await plan(`plan ${i}`);
    else if (drawn < 0.25 || drawn >= 0.37) phone.goOn();
    else if (drawn < 0.29) fly();
    else if (drawn < 0.31) phone.kill();
    else if (drawn < 0.33) phone.dispatch(refreshMissionList());
    else if (drawn < 0.35) officeNotes(`office ${i}`);
    else phone.connect(!phone.network.isOnline);
    await phone.settle();
  }
  phone.calmDown();
  for (let round = 0; round < 4; round++) {
    if (round > 0) resubmit();
    phone.dispatch(refreshMissionList());
    await phone.runOut();
  }

  for (const [name, { isDeleted }] of plans) {
    const holdsAll = (mission?: DisplayableMission) =>
      diary.allows(`notes of ${name}`, mission?.crewNotes ?? undefined) &&
      diary.allows(`answer of ${name}`, platform.answers.get(mission?.id)) &&
      diary.allows(`status of ${name}`, mission?.status === MissionStatus.ON_SITE ? mission.status : undefined);
    const copies = platform.missions.filter((mission) => mission.name === name);
    if (!isDeleted && !holdsAll() && !copies.some(holdsAll)) faults.add('work lost');
  }
  for (const { id, emergencyContacts } of platform.missions) {
    if (contacts.has(id) && emergencyContacts !== contacts.get(id)) faults.add('an edit of the office undone');
    // The form shows only the status of the last approval, so all others must be submitted too.
    const approvals = approvalsOf(id);
    if (approvals.slice(-1).some(isPending) && !approvals.every(isPending)) faults.add('half submitted');
  }
  const deletedIds = platform.missions.filter(({ status }) => status === MissionStatus.DELETED).map(({ id }) => id);
  if (results().some(({ id, dirty, forBackup }) => (dirty || forBackup) && !deletedIds.includes(id)))
    faults.add('never finished');
  for (const records of [results(), phone.select(getMissionList)])
    if (new Set(records.map(({ id }) => id)).size < records.length) faults.add('two records with one id');
  const { saving, updating, removing } = phone.select(getPlanMissionStatus);
  if (saving || updating || removing || results().some(({ syncing }) => syncing)) faults.add('a mark of running work');
  return [...faults, ...phone.network.judge(), ...photos.judge(), ...maintenance.judge()];
};

afterEach(() => {
  jest.useRealTimers();
});

test('whatever is lost, late or interrupted, the server gets each plan once, with its last edit', async () => {
  expect(await playSeeds(20, replay)).toEqual({});
}, 10_000_000);
