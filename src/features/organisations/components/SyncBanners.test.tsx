import { combineReducers, configureStore, type Middleware, Tuple } from '@reduxjs/toolkit';
import { act, render, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import { normalizeError } from '@/core/errors';
import { startOrgDetailsLoading, stopOrgDetailsLoading } from '@/features/asyncState/actions';
import { checkDeviceConnection } from '@/features/device/actions';
import { SyncBannerMode } from '@/features/home/types';
import { changeOrganisation, missionListFetched, updateOrganisations } from '@/features/missions/actions/list';
import { setMissionPlanningOrgStatus } from '@/features/planMission/actions/organisation';
import { reducers } from '@/store/reducers';
import { buildOrganisation, DEVICE_ID } from '@/testing/builders';
import { press } from '@/testing/screens';
import { SyncBanners } from './SyncBanners';

const NOW = Date.parse('2026-12-01T12:00:00Z');
const minutesAgo = (minutes: number) => new Date(NOW - minutes * 60_000).toISOString();
const failed = (message: string) =>
  setMissionPlanningOrgStatus(5, 'error', normalizeError({ message }), ['planningDetails']);

const setUp = (props: { missionListFailed?: boolean; mode?: SyncBannerMode } = {}) => {
  const actions: { type: string; payload?: unknown }[] = [];
  const record: Middleware = () => (next) => (action) => {
    actions.push(action as { type: string });
    return next(action);
  };
  const store = configureStore({ reducer: combineReducers(reducers), middleware: () => new Tuple(record) });
  store.dispatch(updateOrganisations([buildOrganisation(), buildOrganisation({ id: 6 })], DEVICE_ID));
  store.dispatch(changeOrganisation(5, null));
  store.dispatch(checkDeviceConnection(true));
  const onRetryMissionList = jest.fn();
  const banners = (given: typeof props) => (
    <Provider store={store}>
      <SyncBanners missionListFailed={false} onRetryMissionList={onRetryMissionList} {...given} />
    </Provider>
  );
  const { container, rerender } = render(banners(props));
  actions.length = 0;
  return {
    actions,
    onRetryMissionList,
    dispatch: (action: Parameters<typeof store.dispatch>[0]) => act(() => store.dispatch(action)),
    show: (given: typeof props) => rerender(banners(given)),
    text: () => container.textContent,
  };
};

beforeEach(() => {
  jest.useFakeTimers({ now: NOW });
});
afterEach(() => {
  jest.useRealTimers();
});

test('a dismissed banner comes back when there is a different failure', () => {
  const { dispatch, actions, text } = setUp();
  dispatch(failed('The planning data is damaged'));
  expect(text()).toContain('Harbour SurveyUnable to sync planning details: The planning data is damaged');
  press('Dismiss error');
  expect(text()).toBe('');
  jest.advanceTimersByTime(1000);
  dispatch(failed('The planning data is damaged'));
  actions.length = 0;
  press('Try again');
  expect(actions).toMatchObject([
    { type: 'clear_mission_planning_error', payload: { orgId: 5 } },
    { type: 'fetch_mission_planning_details_for_org', payload: { orgId: 5 } },
  ]);
  expect(screen.queryByRole('alert')).toBeNull();
});

const PLANNING = 'Unable to sync planning details. Check your connection and try again.';
const LIST = 'Failed to refresh mission list';

test.each([
  [SyncBannerMode.ALL, 2, `Harbour Survey${PLANNING}Try again${LIST}Try again`],
  [SyncBannerMode.SINGLE, 1, `Harbour Survey${PLANNING}Try again`],
  [SyncBannerMode.COMBINED, 1, `Harbour Survey${PLANNING} ${LIST}Try again`],
  [SyncBannerMode.MESSAGE_ONLY, 0, `Harbour Survey: ${PLANNING}${LIST}`],
  [SyncBannerMode.NONE, 0, ''],
])('two failures in the mode "%s"', (mode, banners, expected) => {
  const { dispatch, text, onRetryMissionList } = setUp({ missionListFailed: true, mode });
  dispatch(failed('Network Error'));
  expect(text()?.replace(/[^ -~]/g, '')).toBe(expected); // without the icons
  expect(screen.queryAllByRole('alert')).toHaveLength(banners);
  if (mode !== SyncBannerMode.COMBINED) return;
  press('Try again');
  expect(onRetryMissionList).toHaveBeenCalledTimes(1);
});

test('the grey line shows how current the data is', () => {
  const { dispatch, show, text } = setUp();
  dispatch(startOrgDetailsLoading());
  expect(text()).toBe('Syncing all organisations…');
  dispatch(stopOrgDetailsLoading());
  dispatch(setMissionPlanningOrgStatus(5, 'loading'));
  expect(text()).toBe('Syncing Harbour Survey…');
  dispatch(setMissionPlanningOrgStatus(5, 'success', null, null, minutesAgo(30)));
  expect(text()).toContain('Org last synced: not synced yet');
  dispatch(checkDeviceConnection(false));
  expect(text()).toBe("You're offline. Showing data from the last update.");
  show({ missionListFailed: true });
  expect(text()).not.toContain('offline');
});

test('a sync is offered as soon as the last one is an hour old', () => {
  const { dispatch, actions, text } = setUp();
  dispatch(missionListFetched(minutesAgo(10)));
  dispatch(setMissionPlanningOrgStatus(5, 'success', null, null, minutesAgo(59)));
  expect(text()).toContain('Org last synced: 2026-12-01 22:01');
  const sync = () => screen.queryByRole('button', { name: 'Sync this organisation' });
  act(() => jest.advanceTimersByTime(60_000));
  expect(sync()).toBeNull();
  act(() => jest.advanceTimersByTime(60_000));
  press('Sync this organisation');
  expect(actions.at(-1)).toMatchObject({
    type: 'planMission/sync_current_org',
    payload: { orgId: 5, reason: 'manual' },
  });

  press('What does org last synced mean?');
  expect(document.body.textContent).toContain('Pull to refresh syncs all of your organisations.');
  press('OK');
  expect(document.body.textContent).not.toContain('Pull to refresh');
});
