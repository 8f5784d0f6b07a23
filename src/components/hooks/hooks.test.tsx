import { configureStore } from '@reduxjs/toolkit';
import { act, renderHook } from '@testing-library/react';
import type { ReactNode } from 'react';
import { Provider } from 'react-redux';
import '@/platform/appState';
import { useFetchData } from './useFetchData';
import { useForeground } from './useForeground';
import { useOrgDateFormatting } from './useOrgDateFormatting';

it('calls back at each return to the foreground while it is shown', () => {
  const callback = jest.fn();
  const { unmount } = renderHook(() => useForeground(callback));
  for (const state of ['inactive', 'background', 'active', 'inactive', 'active'] as const)
    act(() => window.device.appState.set(state));
  expect(callback).toHaveBeenCalledTimes(2);
  unmount();
  act(() => window.device.appState.set('background'));
  act(() => window.device.appState.set('active'));
  expect(callback).toHaveBeenCalledTimes(2);
});

it('fetches for each change of a dependency, and on demand', async () => {
  const onSuccess = jest.fn();
  const fetcher = jest.fn(async (id: number) => {
    if (id === 2) throw 'no error object';
    return `mission ${id}`;
  });
  const { result, rerender } = renderHook(
    ({ id, enabled }) => useFetchData(() => fetcher(id), [id], { enabled, onSuccess }),
    { initialProps: { id: 1, enabled: false } },
  );
  expect(result.current).toMatchObject({ data: null, loading: false, error: null, success: false });
  await act(async () => rerender({ id: 1, enabled: true }));
  expect(fetcher).not.toHaveBeenCalled();

  await act(() => result.current.refetch());
  expect(result.current).toMatchObject({ data: 'mission 1', loading: false, success: true });
  expect(onSuccess).toHaveBeenCalledWith('mission 1');

  await act(async () => rerender({ id: 2, enabled: true }));
  expect(result.current).toMatchObject({ data: null, error: 'An error occurred', success: false });
});

it('writes dates as the selected organisation does', () => {
  const unitsPreferences = { dateFormat: 'DD/MM/YYYY', dateTimeFormat: 'DD/MM/YYYY HH:mm', timeFormat: 'HH:mm' };
  const organisationList = [{ id: 5, timeZone: 'Australia/Brisbane', unitsPreferences }];
  const state = { MissionListReducer: { organisationList, orgSelected: 5 } };
  const store = configureStore({ reducer: () => ({ ...state }) });
  const wrapper = ({ children }: { children: ReactNode }) => <Provider store={store}>{children}</Provider>;
  const { result } = renderHook(useOrgDateFormatting, { wrapper });
  const first = result.current;
  expect(first.formatDateTime('2026-12-26T20:00:00Z')).toBe('27/12/2026 06:00 AEST');
  act(() => void store.dispatch({ type: 'something else' }));
  expect(result.current.formatDateTime).toBe(first.formatDateTime);
});
