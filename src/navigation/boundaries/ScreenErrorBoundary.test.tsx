import { act, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { Text } from 'react-native';
import { useSelector } from 'react-redux';
import { missionSyncRoot } from '@/features/missionSync/sagas/root';
import { getSelectedOrgName } from '@/features/missions/selectors/list';
import { buildOrganisation } from '@/testing/builders';
import { startFakeServer } from '@/testing/fakeServer';
import { OnPhone } from '@/testing/screens';
import { signedIn, startApp } from '@/testing/startApp';
import { ScreenErrorBoundary } from './ScreenErrorBoundary';

const Title = () => <Text>{useSelector(getSelectedOrgName)}</Text>;

test('"Retry" replaces a stored copy that makes the home screen fail', async () => {
  jest.spyOn(console, 'error').mockImplementation(() => {});
  startFakeServer({
    'GET /mobileapi/user/organisations': [buildOrganisation({ name: 'Mended' })],
    'GET /mobileapi/user/missions': [],
  });
  const { store, select } = await startApp([missionSyncRoot], {
    ...signedIn,
    MissionListReducer: { organisationList: [buildOrganisation({ name: {} as never })], orgSelected: 5 },
  });
  render(
    <OnPhone store={store}>
      <ScreenErrorBoundary route={{ key: 'home', name: 'home' }} navigation={{ canGoBack: () => false, goBack() {} }}>
        <Title />
      </ScreenErrorBoundary>
    </OnPhone>,
  );
  const retry = () => act(async () => fireEvent.click(screen.getByText('Retry')));

  await retry();
  await waitFor(() => expect(select(getSelectedOrgName)).toBe('Mended'));
  await retry();
  expect(screen.getByText('Mended')).toBeTruthy();
});
