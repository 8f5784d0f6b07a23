import type { UnknownAction } from '@reduxjs/toolkit';
import { uniq } from 'es-toolkit';
import { refreshMissionList } from '@/features/missions/actions/list';
import { sendMissionMessage } from '@/features/missions/actions/sync';
import { MissionMessageType, MissionStatus } from '@/features/missions/types';
import { startLoadingDraftForPlanning } from '@/features/planMission/actions/draft';
import { removeDraftMission } from '@/features/planMission/actions/saving';
import { buildPerson, minute } from '@/testing/builders';
import { after, lostReply, refusal, type ServerCall } from '@/testing/fakeServer';
import { takeAndLose } from '@/testing/missionRoutes';
import { pass } from '@/testing/pass';
import { drawArea, savePlanningForm, writeName, writeNotes } from '@/testing/planningPhone';
import { DELETE, LOCATION, READY } from '@/testing/replay/planningServer';
import {
  alert,
  DRAFT_ID,
  editByOffice,
  flySaved,
  leave,
  offline,
  online,
  openSavedDraft,
  showScreen,
} from '@/testing/startPlanning';

const { DRAFT, READY_TO_FLY } = MissionStatus;
const refreshed = refreshMissionList();

describe('a saved draft whose planning ends elsewhere', () => {
  const end = (status: MissionStatus) => editByOffice({ status, readyTime: minute(9) });
  const saveForm = savePlanningForm(DRAFT_ID, 'yes');
  const READ_FIRST = [refreshed, leave];

  test.each<[string, MissionStatus, UnknownAction[], UnknownAction[]]>([
    ['made ready', READY_TO_FLY, [], [leave]],
    ['made ready, as a refresh has told', READY_TO_FLY, [], READ_FIRST],
    ['made ready while this phone had no connection', READY_TO_FLY, [offline, leave], [online]],
    ['begun', MissionStatus.FLYING, [], [leave]],
    ['cancelled', MissionStatus.CANCELLED, [], READ_FIRST],
    ['deleted', MissionStatus.DELETED, [], [leave]],
  ])('asks once what becomes of the edits, and sends none: %s', async (_, status, before, after) => {
    const phone = await openSavedDraft();
    await phone.act(writeNotes('Mine'), saveForm, ...before);
    phone.server.calls.length = 0;
    end(status)(phone);
    alert.mockResolvedValue('Save');
    for (const action of after) await phone.act(action);
    showScreen('home');
    for (const _again of [1, 2]) await phone.act(refreshed);
    expect(alert.mock.calls).toEqual([['Changes Not Sent', expect.stringContaining('Dam survey'), expect.anything()]]);
    expect(phone.writes()).toEqual(['POST ', 'PUT /1002/documentation']);
    expect(phone.missions).toMatchObject([
      { status, crewNotes: null },
      { status: DRAFT, crewNotes: 'Mine' },
    ]);
    expect(phone.answers.get(DRAFT_ID + 1)).toBe('yes');
  });

  test('leaves an unsent message with its mission', async () => {
    const phone = await openSavedDraft();
    phone.server.on('GET /mobileapi/user/missions/*/discussions', []);
    phone.server.on('POST /mobileapi/user/missions/*/discussions', refusal(500));
    const message = sendMissionMessage(DRAFT_ID, 'Is it safe?', minute(8), MissionMessageType.UPLOADING, buildPerson());
    await phone.act(message, writeNotes('Mine'));
    end(READY_TO_FLY)(phone);
    alert.mockResolvedValue('Save');
    await phone.act(leave);
    showScreen('home');
    await phone.act(refreshed);
    expect(phone.missions).toHaveLength(2);
    expect(uniq(phone.server.asked('POST /mobileapi/user/missions/'))).toEqual([
      `POST /mobileapi/user/missions/${DRAFT_ID}/discussions`,
    ]);
  });

  test.each<[string, string, object, UnknownAction]>([
    ['a deletion that was refused', DELETE, refusal(400), removeDraftMission(true, DRAFT_ID, null)],
    ['a deletion that did not arrive', DELETE, lostReply, removeDraftMission(true, DRAFT_ID, null)],
    ['a start that was refused', READY, refusal(400), flySaved],
  ])('asks about what was edited after %s', async (_, route, answer, action) => {
    const phone = await openSavedDraft();
    phone.server.on(route, answer, 1);
    await phone.act(action);
    alert.mockClear();
    end(READY_TO_FLY)(phone);
    alert.mockResolvedValue('Save');
    await phone.act(writeNotes('Mine'), leave);
    expect(alert).toHaveBeenCalledTimes(1);
    expect(phone.missions).toMatchObject([{ crewNotes: null }, { crewNotes: 'Mine' }]);
  });

  test("asks nothing if this device's own start has made it ready, even after a refused deletion", async () => {
    const phone = await openSavedDraft();
    phone.server.on(READY, takeAndLose(phone.routes[READY]), 1);
    phone.server.on(DELETE, refusal(409), 1);
    await phone.act(flySaved);
    await phone.act(removeDraftMission(true, DRAFT_ID, null));
    alert.mockClear();
    await phone.act(offline, writeNotes('Mine'), leave);
    await phone.act(online);
    showScreen('home');
    await phone.act(refreshed);
    expect(alert).not.toHaveBeenCalled();
    expect(phone.missions).toMatchObject([{ status: READY_TO_FLY, crewNotes: 'Mine' }]);
  });

  test('asks about edits made while the others were being sent', async () => {
    const phone = await openSavedDraft();
    const storeSlowly = (call: ServerCall) => {
      end(READY_TO_FLY)(phone);
      return after(5000, phone.routes[LOCATION](call) as object)(call);
    };
    phone.server.on(LOCATION, storeSlowly, 1);
    phone.dispatch(drawArea(70));
    phone.dispatch(leave);
    await pass(1);
    alert.mockResolvedValue('Save');
    await phone.act(writeNotes('Mine'), leave);
    showScreen('home');
    await pass(4);
    expect(alert).toHaveBeenCalledTimes(1);
    expect(phone.missions).toMatchObject([{ crewNotes: null }, { crewNotes: 'Mine' }]);
  });

  test('gets its edits back, beside those of the office, once the office plans it again', async () => {
    const phone = await openSavedDraft();
    await phone.act(offline, writeNotes('Mine'), saveForm, leave);
    end(READY_TO_FLY)(phone);
    await phone.act(online, refreshed);
    editByOffice({ status: DRAFT, name: 'Weir' })(phone);
    for (const _again of [1, 2]) await phone.act(refreshed);
    await phone.act(leave);
    expect(phone.missions).toMatchObject([{ name: 'Weir', crewNotes: 'Mine' }]);
    expect(phone.answers.get(DRAFT_ID)).toBe('yes');
  });

  test('asks as soon as Back has brought the news, and sends the new mission', async () => {
    const phone = await openSavedDraft();
    end(READY_TO_FLY)(phone);
    alert.mockResolvedValue('Save');
    await phone.act(writeNotes('Mine'), leave);
    expect(alert).toHaveBeenCalledTimes(1);
    expect(phone.missions).toMatchObject([{ crewNotes: null }, { crewNotes: 'Mine' }]);
  });

  test('asks once about saved edits and those that follow in the open plan', async () => {
    const phone = await openSavedDraft();
    await phone.act(offline, writeName('Weir'), leave, startLoadingDraftForPlanning(DRAFT_ID));
    end(READY_TO_FLY)(phone);
    alert.mockResolvedValue('Save');
    await phone.act(online, refreshed);
    await phone.act(writeNotes('Mine'));
    await phone.act(leave);
    showScreen('home');
    await phone.act(refreshed);
    expect(alert).toHaveBeenCalledTimes(1);
    expect(phone.missions).toMatchObject([{ crewNotes: null }, { name: 'Weir', crewNotes: 'Mine' }]);
  });

  test('asks when Fly is pressed, and a clone takes the edits and the answers along', async () => {
    const phone = await openSavedDraft();
    await phone.act(writeNotes('Mine'), saveForm);
    end(READY_TO_FLY)(phone);
    alert.mockResolvedValue('Clone');
    await phone.act(flySaved);
    await phone.act(leave);
    showScreen('home');
    await phone.act(refreshed);
    expect(alert.mock.calls.map(([title]) => title)).toEqual(['Mission Status Changed']);
    expect(phone.missions).toMatchObject([{ crewNotes: null }, { crewNotes: 'Mine' }]);
    expect(phone.answers.get(DRAFT_ID + 1)).toBe('yes');
  });

  test('loses nothing that is written in a plan that stays open', async () => {
    const phone = await openSavedDraft();
    end(READY_TO_FLY)(phone);
    await phone.act(refreshed);
    phone.server.calls.length = 0;
    await phone.act(writeNotes('Mine'), saveForm);
    await phone.act(refreshed);
    alert.mockResolvedValue('Save');
    await phone.act(leave);
    showScreen('home');
    await phone.act(refreshed);
    expect(alert).toHaveBeenCalledTimes(1);
    expect(phone.missions).toMatchObject([{ crewNotes: null }, { crewNotes: 'Mine' }]);
    expect([phone.answers.get(DRAFT_ID), phone.answers.get(DRAFT_ID + 1)]).toEqual([undefined, 'yes']);
    expect(phone.writes().join()).not.toContain('PUT /1001');
  });
});
