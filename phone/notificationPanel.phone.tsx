import { fireEvent, screen } from '@testing-library/react-native/pure';
import { control, navigation, press, see, startSignedIn, until } from './walk';

beforeAll(startSignedIn);

const has = (name: string | RegExp) => screen.queryAllByRole('button', { name }).length > 0;

test('the panel lists notifications of both kinds, pages back and marks them read', async () => {
  await press('Notifications, some unread');
  await until('the list', () => has('Mark as read: Crane lift'));
  await see('Not Actionable in Orvane');

  await control('POST', 'rules', { path: '/mobileapi/user/notifications', times: 1, delayMs: 1000 });
  await press('Load More');
  await see('Loading...');
  await press('Mark All Read');
  await see('No notifications');
  fireEvent.press(screen.getByRole('tab', { name: 'History' }));
  await until('the history', () => has(/^Read.*: Crane lift/));
});

test("an entry's text opens its mission", async () => {
  await press(/You were added to the crew/);
  await until('the mission', () => navigation().getCurrentRoute()?.name === 'missionDetail');
});
