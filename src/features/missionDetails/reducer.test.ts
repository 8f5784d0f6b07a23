import type { UnknownAction } from '@reduxjs/toolkit';
import { NFCFound } from '@/features/device/actions';
import { logoutUser } from '@/features/login/actions';
import {
  startDummyFlightLogging,
  stopDummyFlightLogging,
  updateDummyFlightLogging,
} from '@/features/missions/actions/run';
import {
  toggleEditDurationModal,
  toggleEditSortieDurationScreen,
  updateMissionNotamsLoadingStatus,
} from './actions/screen';
import { missionDetailsReducer } from './reducer';
import { initialMissionDetailsState } from './types';

const after = (...actions: UnknownAction[]) => actions.reduce(missionDetailsReducer, initialMissionDetailsState);

test('the duration stays when the panel is closed without one', () => {
  const open = toggleEditSortieDurationScreen(true, 125);
  expect(after(open).updateDuration).toEqual({ visible: true, currentDuration: 125, mins: '2', secs: '5' });
  const closed = after(open, toggleEditSortieDurationScreen(false));
  expect(closed.updateDuration).toEqual({ visible: false, currentDuration: 125, mins: '0', secs: '0' });
});

test('the code of a failed NOTAM fetch stays until one succeeds', () => {
  const failed = updateMissionNotamsLoadingStatus(false, 'NOT_SETUP');
  const started = updateMissionNotamsLoadingStatus(true);
  expect(after(failed, started).notamsErrorCode).toBe('NOT_SETUP');
  expect(after(failed, started, updateMissionNotamsLoadingStatus(false)).notamsErrorCode).toBeUndefined();
});

test('a test flight log names its mission and flight by the ids they have', () => {
  const started = startDummyFlightLogging('a', 7, 'log.txt');
  const ticks = [updateDummyFlightLogging(), updateDummyFlightLogging()];
  expect(after(started, ...ticks).dummyFlightLogging).toStrictEqual({
    unsavedMissionId: 'a',
    sortieId: 7,
    dummyLogfileName: 'log.txt',
    count: 2,
  });
  expect(after(started, stopDummyFlightLogging(), ...ticks)).toStrictEqual(initialMissionDetailsState);
});

test('a logout resets everything', () => {
  expect(after(toggleEditDurationModal(), NFCFound('04:A2'), logoutUser())).toBe(initialMissionDetailsState);
});
