import { act, fireEvent, render, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import { store } from '@/store/store';
import { updateUploadingStatus } from '../actions';
import { getIsAutoSync, getUploadingStatus } from '../selectors';
import { UploadingStatus } from '../types';
import { SettingsDialogs } from './SettingsDialogs';

const show = (open: 'NONE' | 'SYNC') =>
  render(
    <Provider store={store}>
      <SettingsDialogs open={open} onClose={() => {}} />
    </Provider>,
  );

test('only "Yes" changes between manual and auto sync', () => {
  show('SYNC');
  screen.getByRole('heading', { name: 'Switch to Manual Sync' });
  fireEvent.click(screen.getByRole('button', { name: 'No' }));
  expect(getIsAutoSync(store.getState())).toBe(true);
  fireEvent.click(screen.getByRole('button', { name: 'Yes' }));
  expect(getIsAutoSync(store.getState())).toBe(false);
});

test('the result of a report shows for ten seconds, and again when a slow upload ends', () => {
  jest.useFakeTimers();
  show('NONE');
  const report = (status: UploadingStatus) => act(() => void store.dispatch(updateUploadingStatus(status)));
  const wait = (milliseconds: number) => act(() => void jest.advanceTimersByTime(milliseconds));

  report(UploadingStatus.UPLOADING);
  screen.getByRole('heading', { name: 'UPLOADING' });
  wait(10000);
  expect(screen.queryByRole('heading')).toBeNull();
  report(UploadingStatus.UPLOADED);
  wait(9999);
  screen.getByRole('heading', { name: 'SUCCESS' });
  wait(1);
  expect(getUploadingStatus(store.getState())).toBe(UploadingStatus.NOT_START);
  jest.useRealTimers();
});
