import { delay, isEqual } from 'es-toolkit';
import { getPlanMissionStatus } from '@/features/asyncState/selectors';
import { attachmentsRoot } from '@/features/attachments/sagas/root';
import { checkDeviceConnection, updateDeviceInfo } from '@/features/device/actions';
import { maintenanceRoot } from '@/features/maintenance/sagas/root';
import { refreshMissionList } from '@/features/missions/actions/list';
import { activateMission, storeMission } from '@/features/missions/actions/run';
import { isServerId } from '@/features/missions/rules/ids';
import { toPlanId } from '@/features/missions/rules/moves';
import { getMissionList } from '@/features/missions/selectors/list';
import { getMissionResultList } from '@/features/missions/selectors/results';
import { MissionStatus } from '@/features/missions/types';
import { WorkflowStep } from '@/features/missionWorkflow/types';
import * as navigation from '@/navigation/service/navigation';
import { alerts } from '@/platform/alerts';
import { minute } from '@/testing/builders';
import { lostReply, refusal, type ServerCall, silence, startFakeServer } from '@/testing/fakeServer';
import { settle } from '@/testing/pass';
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
import { createMaintenance } from '@/testing/replay/maintenance';
import { createPhotos, type Device } from '@/testing/replay/photos';
import { AUTHORITY_WORKFLOWS, CREATE, CREATE_OFFLINE, createPlanningServer } from '@/testing/replay/planningServer';
import { playSeeds } from '@/testing/replay/playSeeds';
import { createRandom } from '@/testing/replay/random';
import { signedIn, startApp } from '@/testing/startApp';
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

jest.mock('@/navigation/service/navigation', () => ({
  ...jest.requireActual('@/navigation/service/navigation'),
  backTo: jest.fn(),
}));

const WATCHERS = [...PLANNING_WATCHERS, attachmentsRoot, maintenanceRoot];

/** What the crew did with one plan, which is known by its name. */
type Facts = {
  notes?: string;
  answer?: string;
  isFlown?: boolean;
  isDeleted?: boolean;
  creations: number;
  lost: number;
};

/** Plans between the app and the server: what is typed, photographed, submitted, flown, deleted, lost and cut off is drawn from the seed. */
const replay = async (seed: number) => {
  jest.useFakeTimers({ now: Date.parse(minute(0)) });
  jest.spyOn(alerts, 'show').mockResolvedValue('OK');
  const random = createRandom(seed);
  const { chance, pick, next } = random;
  const platform = createPlanningServer();
  const facts = new Map<unknown, Facts>();
  const faults = new Set<string>();
  let isCalm = false;
  let isOnline = true;
  let life = 0;

  const device: Device = {
    dispatch: (action) => phone.dispatch(action),
    state: () => phone.store.getState(),
    missionOf: (id) => platform.missions.find((mission) => mission.id === id),
  };
  const photos = createPhotos(random, device);
  const maintenance = createMaintenance(device);
  const approvalsOf = (id: unknown) =>
    (platform.missions.find((mission) => mission.id === id)?.approvals ?? []).filter(isOpenApproval);
  const isPending = ({ status }: { status: ApprovalStatus }) => status === ApprovalStatus.PENDING;
  // The way back to the list tells the crew that the open plan has been submitted.
  jest.mocked(navigation.backTo).mockImplementation(() => {
    const approvals = approvalsOf(phone.select(getNewMissionDetails).missionId);
    if (approvals.filter(isPending).length < AUTHORITY_WORKFLOWS.length) faults.add('told as submitted');
  });

  const creating = new Set<unknown>();
  const carry = (exchange: (call: ServerCall) => unknown) => async (call: ServerCall) => {
    const born = life;
    const isLost = () => born !== life || call.end || (!isCalm && (!isOnline || chance(0.1)));
    const name =
      [CREATE, CREATE_OFFLINE].includes(call.name) && (call.body as { mission: { name: string } }).mission.name;
    if (/[0-9a-f]{8}-[0-9a-f]{4}/.test(call.name)) faults.add('text id sent');
    if (name && creating.has(name)) faults.add('two creations at once');
    creating.add(name);
    await delay(pick([5, 50, 2000]));
    const reply = isLost() ? lostReply : exchange(call);
    if (call.name.endsWith('/submit') && isEqual(reply, refusal(409))) faults.add('submitted twice');
    // It counts as lost until the phone has it.
    const plan = reply === lostReply ? undefined : facts.get(name);
    if (plan) Object.assign(plan, { creations: plan.creations + 1, lost: plan.lost + 1 });
    await delay(pick([5, 50, 2000]));
    creating.delete(name);
    if (isLost()) return lostReply;
    if (!isCalm && chance(0.02)) return silence();
    if (plan) plan.lost -= 1;
    return reply;
  };
  const routes = { ...platform.routes, ...photos.routes, ...maintenance.routes };
  startFakeServer(Object.fromEntries(Object.entries(routes).map(([route, answer]) => [route, carry(answer)])));

  let phone = await startApp(WATCHERS, readyToPlan(true));
  const restart = async () => {
    life += 1;
    creating.clear();
    const now = Date.now();
    jest.clearAllTimers(); // also turns the clock back
    jest.setSystemTime(now + 1000);
    phone = await startApp(WATCHERS);
    photos.restart();
    phone.dispatch(updateDeviceInfo(signedIn.NativeCapabilitiesReducer.deviceInfo));
    phone.dispatch(checkDeviceConnection(isOnline));
  };
  const results = () => phone.select(getMissionResultList);
  /** The crew leaves alone the doubles that lost replies have made. */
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
    const open = facts.get(name);
    const status = results().find((result) => result.id === id)?.status ?? MissionStatus.DRAFT;
    if (!open || open.isDeleted || status !== MissionStatus.DRAFT) {
      const draft = pick([undefined, ...own(MissionStatus.DRAFT)]);
      if (!draft) facts.set(value, { creations: 0, lost: 0 });
      const workflow = pick([PLAIN_WORKFLOW, APPROVED_WORKFLOW]);
      for (const action of draft ? [loadDraftData(draft, true)] : fillNewPlan(value, workflow)) phone.dispatch(action);
      return;
    }
    const drawn = next();
    if (drawn < 0.15) {
      await photos.act({ id, sorties: [] }, String(name));
      leave();
    } else if (drawn < 0.33) {
      open.notes = value;
      phone.dispatch(writeNotes(value));
      leave();
    } else if (drawn < 0.45) {
      leave();
      open.answer = value;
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
    const flown = facts.get(draftDetails?.name);
    if (!id || !flown) return;
    flown.isFlown = true;
    maintenance.act(id, draftDetails?.name ?? undefined);
    phone.dispatch(activateMission(id));
    phone.dispatch(storeMission(id, MissionStatus.ON_SITE, undefined, WorkflowStep.WFS_PRE_MISSION, []));
  };
  const goOn = () => jest.getTimerCount() > 0 && jest.advanceTimersToNextTimer();

  for (let i = 0; i < 150; i++) {
    const drawn = next();
    const { saving, updating, removing } = phone.select(getPlanMissionStatus);
    if (drawn < 0.25 && !saving && !updating && !removing) await plan(`plan ${i}`);
    else if (drawn < 0.25 || drawn >= 0.37) goOn();
    else if (drawn < 0.29) fly();
    else if (drawn < 0.31) await restart();
    else if (drawn < 0.34) phone.dispatch(refreshMissionList());
    else {
      isOnline = !isOnline;
      phone.dispatch(checkDeviceConnection(isOnline));
    }
    await settle();
  }
  isCalm = true;
  isOnline = true;
  phone.dispatch(checkDeviceConnection(true));
  for (let round = 0; round < 4; round++) {
    if (round > 0) resubmit();
    phone.dispatch(refreshMissionList());
    do await settle();
    while (goOn() !== false);
  }

  for (const [name, { notes = null, answer, isFlown, isDeleted, creations, lost }] of facts) {
    if (creations > lost + 1) faults.add('created twice');
    const isWhole = platform.missions.some(
      (mission) =>
        mission.name === name &&
        mission.crewNotes === notes &&
        platform.answers.get(mission.id) === answer &&
        (!isFlown || mission.status === MissionStatus.ON_SITE),
    );
    if (!isDeleted && (notes || answer || isFlown) && !isWhole) faults.add('work lost');
  }
  for (const { id } of platform.missions) {
    // The form shows the status of the last one.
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
  return [...faults, ...photos.judge(createDiary(), false), ...maintenance.judge()];
};

afterEach(() => {
  jest.useRealTimers();
});

test('whatever gets lost, late or cut off, a plan stands on the server once, with its last edit', async () => {
  expect(await playSeeds(20, replay)).toEqual({});
}, 10_000_000);
