import { configureStore } from '@reduxjs/toolkit';
import { act, render } from '@testing-library/react';
import { useContext } from 'react';
import { Provider } from 'react-redux';
import { genericEventLogging } from '@/core/analytics';
import { analytics } from '@/platform/analytics';
import type { AnalyticsClient } from '@/platform/analytics/types';
import { config } from '@/platform/config';
import { MixpanelContext, MixpanelProvider } from './MixpanelProvider';

const settings = (allowProductData: boolean) => ({ PrivacySettingsReducer: { allowProductData } });

const show = () => {
  const store = configureStore({
    reducer: (state = settings(false), { type }) => (type in answers ? answers[type] : state),
  });
  let client: AnalyticsClient | undefined;
  const Screen = () => {
    client = useContext(MixpanelContext).mixpanel;
    return null;
  };
  render(
    <Provider store={store}>
      <MixpanelProvider>
        <Screen />
      </MixpanelProvider>
    </Provider>,
  );
  return {
    answer: (...types: ('allow' | 'refuse')[]) =>
      act(async () => {
        for (const type of types) act(() => void store.dispatch({ type }));
      }),
    track: (event: string) => genericEventLogging(client, event),
    client: () => client,
  };
};
const answers: Record<string, ReturnType<typeof settings>> = { allow: settings(true), refuse: settings(false) };

const sent = () => window.device.analytics.map(({ event }) => event);
beforeEach(() => {
  window.device.analytics.length = 0;
});
afterEach(() => jest.restoreAllMocks());

it('sends events only while the user allows it', async () => {
  jest.replaceProperty(config, 'BUILD_ENVIRONMENT', 'prod');
  const screen = show();
  await screen.track('before');
  await screen.answer('allow');
  await screen.track('allowed');
  const old = screen.client();
  await screen.answer('refuse');
  await screen.track('refused');
  await genericEventLogging(old, 'refused');
  await screen.answer('allow');
  await screen.track('allowed again');
  expect(sent()).toEqual(['allowed', 'allowed again']);
});

it('opts out a client that was still being made when the user refused', async () => {
  jest.replaceProperty(config, 'BUILD_ENVIRONMENT', 'prod');
  const made = jest.spyOn(analytics, 'createClient');
  const screen = show();
  await screen.answer('allow', 'refuse');
  expect(screen.client()).toBeUndefined();
  made.mock.results[0]?.value.track('refused');
  expect(sent()).toEqual([]);
});

it('makes no client in a build for tests', async () => {
  const screen = show();
  await screen.answer('allow');
  expect(screen.client()).toBeUndefined();
});
