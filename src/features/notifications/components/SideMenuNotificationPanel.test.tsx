import { act, fireEvent, screen } from '@testing-library/react';
import { takeEvery } from 'typed-redux-saga';
import { startMissionListLoading, startNotficationUserNotificationsSyncing } from '@/features/asyncState/actions';
import { drawWith } from '@/testing/mapStyle';
import { press } from '@/testing/screens';
import { signedIn, startApp } from '@/testing/startApp';
import { selectMissionFromNotification } from '../actions';
import type { UserNotification } from '../types';
import { SideMenuNotificationPanel } from './SideMenuNotificationPanel';

const open = async (...given: Partial<UserNotification>[]) => {
  const opened: unknown[] = [];
  const listen = function* () {
    yield* takeEvery(selectMissionFromNotification, ({ payload }) => void opened.push(payload.missionId));
  };
  const userNotifications = given.map((fields, id) => ({
    id,
    localId: `local-${id}`,
    subject: `S${id}`,
    action: 'Look',
    reference: 'missions/42',
    timestamp: '2026-03-04T12:00:00Z',
    read: false,
    markAsReadOffline: false,
    orvane: true,
    ...fields,
  }));
  const app = await startApp([listen], { ...signedIn, NotificationsReducer: { userNotifications } });
  const panel = (isOpen: boolean) => <SideMenuNotificationPanel isDrawerOpen={isOpen} onClosePress={() => {}} />;
  const { rerender } = drawWith(app, panel(true));
  return { ...app, opened, setOpen: (isOpen: boolean) => rerender(panel(isOpen)) };
};
const marks = () => screen.queryAllByLabelText(/: S\d/).map((mark) => mark.getAttribute('aria-label')?.split(', L')[0]);

test('a read mark moves an entry to the history, where it shows whether the server knows', async () => {
  const { setOpen } = await open({ orvane: false }, {}, {}, { read: true });
  expect(marks()).toEqual(['Mark as read: S1', 'Mark as read: S2', 'Mark as read: S0']);
  press('Mark as read: S1');
  press(/S0/);
  expect(marks()).toEqual(['Mark as read: S2']);
  press('Mark All Read');
  screen.getByText('No notifications');
  expect(screen.queryByText('Load More')).toBeNull();

  fireEvent.click(screen.getByRole('tab', { name: 'History' }));
  setOpen(false);
  expect(marks()).toEqual([]);
  setOpen(true);
  const waiting = 'Read, waiting to be synced';
  expect(marks()).toEqual([`${waiting}: S1`, `${waiting}: S2`, 'Read: S3', `${waiting}: S0`]);
  press('Clear Notifications');
  expect(marks()).toEqual([]);
});

test('only a reference whose second part is a number opens a mission, and none does once the panel is closed', async () => {
  const references = ['missions/', 'missions/abc', 'organisations/x/missions/7', 'missions/42', 'missions/43/forms'];
  const { opened, setOpen } = await open(...references.map((reference) => ({ reference })));
  for (const text of screen.getAllByText('Look')) fireEvent.click(text);
  expect(opened).toEqual([42, 43]);
  setOpen(false);
  expect(opened).toEqual([42, 43, null]);
});

test('of the notifications of a year, only the first are drawn when the panel opens', async () => {
  await open(...Array(1000).fill({}));
  expect(marks().length).toBeLessThan(50);
  press('Mark All Read');
  screen.getByText('No notifications');
});

test('an entry with a time that cannot be read lacks only its date', async () => {
  await open({ timestamp: 'soon' }, {});
  expect(marks()).toHaveLength(2);
  expect(screen.getAllByText('Mar')).toHaveLength(1);
  expect(screen.queryByText(/Invalid/)).toBeNull();
});

test('nothing can be pressed while the list is loading', async () => {
  const { dispatch } = await open({});
  act(() => void dispatch(startNotficationUserNotificationsSyncing()));
  screen.getByText('Loading...');
  expect(screen.queryAllByRole('button')).toEqual([]);
});

test('an empty list is only called empty once the refresh has fetched the notifications', async () => {
  const { dispatch } = await open();
  screen.getByText('No notifications');
  act(() => void dispatch(startMissionListLoading()));
  screen.getByText('Loading...');
  expect(screen.queryByText('No notifications')).toBeNull();
});
