import { checkDeviceConnection } from '@/features/device/actions';
import { logoutUser, userChanged } from '@/features/login/actions';
import type { MissionId } from '@/features/missions/types';
import { updatePostedOfflineMissionCandidate } from '@/features/offlineMode/actions';
import { deleteDraftByUnsavedMissionId } from '@/features/planMission/actions/saving';
import { alerts } from '@/platform/alerts';
import { files } from '@/platform/files';
import { getIncidentReportState } from '@/store/rootState';
import { buildMission, DEVICE_ID, minute } from '@/testing/builders';
import { after, lostReply, refusal, silence, startFakeServer } from '@/testing/fakeServer';
import { pass } from '@/testing/pass';
import { endApp, signedIn, startApp } from '@/testing/startApp';
import { addPhoto, cancelPhotos, deletePhoto, setDetails, setImpacts, setInvolvement } from '../actions';
import { getHasUnfinishedIncidentSubmission } from '../selectors';
import { Impacts, initialIncidentReportState } from '../types';
import { incidentReportsRoot } from './root';

const REPORT = 'POST /mobileapi/user/incidentReports/new';
const PHOTO = 'POST /mobileapi/user/incidentReports/*/attachments';
const SUBMITTED = 'Successfully submitted!';
const OOPS = 'Oops, please check the input is correct';
const NOT_ALL = 'Not all photos were sent';
const EMPTY = initialIncidentReportState.newIncidentReport;

const uriOf = (name: string) => `file:///cache/${name}.jpg`;
const involve = (missionId: MissionId = 1) => setInvolvement(missionId, 7, 41, minute(1));

/** Starts the app with a report that only has to be submitted. The file of each photo contains the photo's name. */
const start = async (...photos: string[]) => {
  let nextId = 100;
  const server = startFakeServer({ [REPORT]: () => ({ id: nextId++ }), [PHOTO]: { id: 9 } });
  const show = jest.spyOn(alerts, 'show').mockResolvedValue('OK');
  let app = await startApp([incidentReportsRoot], signedIn);
  await files.makeFolder('/cache');
  for (const name of photos) {
    await files.writeText(uriOf(name), name);
    app.dispatch(addPhoto({ uri: uriOf(name) }));
  }
  app.dispatch(setImpacts(Impacts.RPA_PAYLOAD_LOST, 1));
  app.dispatch(setDetails('A gull'));
  jest.useFakeTimers();
  return {
    server,
    act: async (...actions: { type: string }[]) => {
      for (const action of actions) app.dispatch(action);
      await pass(1);
    },
    restart: async () => {
      jest.useRealTimers();
      app = await startApp([incidentReportsRoot]);
      jest.useFakeTimers();
    },
    state: () => app.select(getIncidentReportState),
    /** The photos whose files are still there. */
    kept: async () => {
      const found = Promise.all(photos.map((name) => files.exists(uriOf(name))));
      await pass(0.2);
      const isThere = await found;
      return photos.filter((_, i) => isThere[i]);
    },
    isUnfinished: () => app.select(getHasUnfinishedIncidentSubmission),
    said: () => show.mock.calls.map(([title]) => title),
    explained: () => show.mock.calls.map(([, message]) => message),
    /** The requests: "new" for a report, "100 a" for the photo "a" of the report 100. */
    sent: () => server.calls.map(({ name, parts, body }) => (name === REPORT ? 'new' : `${parts[0]} ${body}`)),
  };
};

afterEach(async () => {
  jest.restoreAllMocks();
  jest.useRealTimers();
  await endApp();
});

test('a report is sent once, even if it is submitted several times, and then its photos in order', async () => {
  const { act, server, sent, said, state, isUnfinished } = await start('a', 'b');
  await act(involve(), involve());
  await act(involve());
  expect([sent(), said(), isUnfinished()]).toEqual([['new', '100 a', '100 b'], [SUBMITTED], false]);
  const [report, photo] = server.calls;
  expect(report?.body).toEqual({
    impacts: 'RPA_PAYLOAD_LOST',
    incidentTime: minute(1),
    pilotId: 7,
    report: 'A gull',
    rpaId: 41,
    missionId: 1,
    photos: [{ uri: uriOf('a') }, { uri: uriOf('b') }],
  });
  expect([...(photo?.query.values() ?? [])]).toEqual(['incident report', 'incident report photo']);
  expect(photo?.headers?.get('Content-Type')).toBe('image/jpeg');
  expect(state()).toMatchObject({ incidentReportList: [{ id: 100, body: report?.body }], newIncidentReport: EMPTY });
});

test.each([
  ['a refusal', refusal(500)],
  ['a lost reply', lostReply],
  ['a portal', () => '<html>Sign in</html>'],
  ['no body', null],
])('after %s the report waits until the user submits it again', async (_, answer) => {
  const { act, server, sent, said, isUnfinished } = await start('a');
  server.on(REPORT, answer, 1);
  await act(involve(), involve());
  expect([sent(), said(), isUnfinished()]).toEqual([['new'], [OOPS], true]);
  await act(involve());
  expect(sent()).toEqual(['new', 'new', '100 a']);
});

test('without a connection, the user is told to submit the report again later', async () => {
  const { act, server, explained } = await start();
  server.on(REPORT, lostReply);
  await act(involve());
  await act(checkDeviceConnection(false), involve());
  expect(explained()).toEqual(['', expect.stringMatching(/offline.*submit it again/)]);
});

test.each([
  ['refused', refusal(500)],
  ['taken by a portal', () => '<html>Sign in</html>'],
])('the user is told about a photo that is %s, and only this photo is kept and sent again', async (_, answer) => {
  const { act, server, sent, said, kept } = await start('a', 'b');
  server.on(PHOTO, answer, 1);
  await act(involve());
  expect([said(), await kept()]).toEqual([[NOT_ALL], ['a']]);
  // In the meantime, a sync has written the flight's start in another format.
  const involvement = setInvolvement(1, 7, 41, minute(1).replace('Z', '+00:00'));
  await act(setImpacts(Impacts.RPA_PAYLOAD_LOST, 1), setDetails('A gull'), involvement);
  expect([sent(), said()]).toEqual([
    ['new', '100 a', '100 b', '100 a'],
    [NOT_ALL, SUBMITTED],
  ]);
  expect(await kept()).toEqual([]);
});

test('if the app ends while photos are being sent, the others are sent later to the same report', async () => {
  const { act, restart, server, sent, state } = await start('a', 'b');
  server.on(PHOTO, silence, 1).on(PHOTO, {}, 1);
  await act(involve());
  expect(state().isSubmitting).toBe(true);
  await restart();
  expect(state().isSubmitting).toBe(false);
  await act(involve());
  expect(sent()).toEqual(['new', '100 a', '100 b', '100 b']);
});

test.each([
  ['text', [setDetails('A kite'), involve()]],
  ['impact', [setImpacts(Impacts.OTHER_CONSEQUENCE, 1), involve()]],
  ['involvement', [involve(2)]],
])('with another %s, the report is sent as a new one', async (_, changes) => {
  const { act, server, sent } = await start('a');
  server.on(PHOTO, refusal(500), 1);
  await act(involve());
  await act(...changes);
  expect(sent()).toEqual(['new', '100 a', 'new', '101 a']);
});

test('changes made while the report is being sent are kept, with the photos', async () => {
  const { act, server, sent, said, state } = await start('a');
  server.on(REPORT, after(1500, { id: 50 }), 1);
  await act(involve());
  await act(setDetails('A kite'));
  expect(said()).toEqual(['Your changes were not sent']);
  expect(state().newIncidentReport).toMatchObject({ id: null, body: { report: 'A kite' } });
  await act(involve());
  expect(sent()).toEqual(['new', '50 a', 'new', '100 a']);
});

test('a reply without an id is a success only if there are no photos to send', async () => {
  const { act, server, sent, said } = await start('a');
  server.on(REPORT, {});
  await act(involve());
  await act(cancelPhotos(), involve());
  expect([sent(), said()]).toEqual([
    ['new', 'new'],
    ['The photos were not sent', SUBMITTED],
  ]);
});

test('the user is told about a missing photo, and the report is finished without it', async () => {
  const { act, sent, said, isUnfinished } = await start('a');
  await act(addPhoto({ uri: uriOf('gone') }), involve());
  expect([sent(), said(), isUnfinished()]).toEqual([['new', '100 a'], [NOT_ALL], false]);
});

test('a report is not sent until its mission has a server id', async () => {
  const { act, server, said, state } = await start();
  await act(involve('deleted'));
  await act(deleteDraftByUnsavedMissionId('deleted'));
  expect(state().newIncidentReport.body).toMatchObject({ missionId: null, report: 'A gull' });
  await act(involve('offline'));
  expect([server.calls, said()]).toEqual([[], [OOPS, OOPS]]);
  await act(updatePostedOfflineMissionCandidate('offline', buildMission({ id: 9 }), DEVICE_ID));
  expect(state().newIncidentReport.body.missionId).toBe(9);
});

test.each([logoutUser(), userChanged()])('$type ends the submission without a message', async (leaving) => {
  const { act, server, sent, said, state } = await start('a');
  server.on(REPORT, after(1500, { id: 50 }));
  await act(involve());
  await act(leaving);
  expect([sent(), said(), state()]).toEqual([['new'], [], initialIncidentReportState]);
});

test('the files of deleted photos are removed', async () => {
  const { act, state, kept } = await start('a', 'b', 'c');
  await act(deletePhoto(uriOf('b')));
  expect(await kept()).toEqual(['a', 'c']);
  await act(cancelPhotos());
  expect([await kept(), state().newIncidentReport.body.photos]).toEqual([[], []]);
});
