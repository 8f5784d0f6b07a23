import { runSaga } from 'redux-saga';
import { localNotifications } from '@/platform/localNotifications';
import { pushMessages } from '@/platform/pushMessages';
import { buildOrganisation, minute } from '@/testing/builders';
import { refusal, silence, startFakeServer } from '@/testing/fakeServer';
import { pass } from '@/testing/pass';
import { endApp, signedIn, startApp } from '@/testing/startApp';
import { initiateFcmTokenRegistration } from '../../actions';
import { getFcmToken } from '../../selectors';
import { onMessageReceived } from '../../service/onMessageReceived';
import { notificationsRoot } from '../root';
import { doInitFcmTokenDeregistration } from './doInitFcmTokenDeregistration';

const TOKENS = '/mobileapi/user/pushNotifications';
const FLAGS = ['pushNotification'];

const start = async (featureFlags = FLAGS) => {
  await pushMessages.unregister();
  const server = startFakeServer({ [`POST ${TOKENS}`]: {}, [`DELETE ${TOKENS}/*`]: {} });
  const { dispatch, select } = await startApp([notificationsRoot], {
    ...signedIn,
    AuthReducer: { user: { ...signedIn.AuthReducer.user, personalOrganisationId: 5 } },
    MissionListReducer: { organisationList: [buildOrganisation({ personalOrganisation: true, featureFlags })] },
  });
  jest.useFakeTimers();
  const register = async () => {
    dispatch(initiateFcmTokenRegistration());
    await pass(0.5);
    return select(getFcmToken);
  };
  return { server, register };
};

afterEach(async () => {
  jest.restoreAllMocks();
  jest.useRealTimers();
  await endApp();
});

test('each registration replaces the token, also when the server keeps the old one', async () => {
  const { server, register } = await start();
  server.on(`DELETE ${TOKENS}/*`, refusal(500));
  const first = await register();
  const second = await register();
  expect(second).not.toBe(first);
  expect(server.calls).toMatchObject([{ body: { token: first } }, { parts: [first] }, { body: { token: second } }]);
});

test('without the feature, or without a push service, nothing is sent', async () => {
  const { server, register } = await start([]);
  expect(await register()).toBe('');
  await pushMessages.register();
  runSaga({}, doInitFcmTokenDeregistration, []);
  await pass(0.5);
  expect(server.asked()).toEqual([]);

  jest.useRealTimers();
  const other = await start();
  jest.spyOn(pushMessages, 'register').mockRejectedValue(new Error('No service'));
  expect([await other.register(), other.server.asked()]).toEqual(['', []]);
});

test("someone without the feature does not inherit the last person's token", async () => {
  const { server, register } = await start([]);
  await pushMessages.register();
  await register();
  expect([await pushMessages.token(), server.asked()]).toEqual(['', []]);
});

test("a server that does not answer neither keeps the token alive nor uses up the logout's time", async () => {
  const { server, register } = await start();
  const token = await register();
  server.on(`DELETE ${TOKENS}/*`, silence);
  const task = runSaga({}, doInitFcmTokenDeregistration, FLAGS);
  await pass(3);
  expect(server.asked('DELETE')).toEqual([`DELETE ${TOKENS}/${token}`]);
  expect([task.isRunning(), await pushMessages.token()]).toEqual([false, '']);
});

test('a message replaces the previous one; one that cannot be read is not shown', async () => {
  await localNotifications.cancelAll();
  const receive = (message: object) => onMessageReceived({ data: { notifee: JSON.stringify(message) } });
  await receive({ subject: 'First', action: 'Look', timestamp: minute(1) });
  expect(window.device.notifications.shown()).toMatchObject([{ android: { timestamp: Date.parse(minute(1)) } }]);
  await receive({ subject: 'Second', action: null });
  for (const data of [{}, { notifee: '{' }, { notifee: 'null' }] as Record<string, string>[])
    await onMessageReceived({ data });
  expect(window.device.notifications.shown()).toMatchObject([{ title: 'Second', body: '' }]);
});
