import { fireEvent, screen } from '@testing-library/react';
import { drawWith } from '@/testing/mapStyle';
import { signedIn, startApp } from '@/testing/startApp';
import { Profile } from './Profile';

jest.mock('@/navigation/service/hooks', () => ({ useSmartNavigation: () => ({}), useBackButton: () => {} }));

test.each([
  ['Account', 'nav_to_account_view'],
  ['My Authorities', 'nav_to_user_authorities_view'],
])('a press on the words "%s" opens the row', async (label, type) => {
  const app = await startApp([], signedIn);
  const dispatch = jest.spyOn(app.store, 'dispatch');
  drawWith(app, <Profile />);
  fireEvent.click(screen.getByText(label));
  expect(dispatch.mock.calls.map(([action]) => action)).toMatchObject([{ type }]);
});
