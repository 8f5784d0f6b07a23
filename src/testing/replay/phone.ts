import type { UnknownAction } from '@reduxjs/toolkit';
import { app } from '@/core/app';
import { checkDeviceConnection, updateDeviceInfo } from '@/features/device/actions';
import { getMissionResultList } from '@/features/missions/selectors/results';
import { stateFiles } from '@/platform/stateFiles';
import { changesFileOf } from '@/store/files/storedFile';
import type { RootState } from '@/store/rootState';
import type { Watcher } from '@/store/sagas/startWatchers';
import { settle } from '../pass';
import { endApp, startApp } from '../startApp';
import type { Diary } from './diary';
import { startNetwork, type Traffic } from './network';
import type { Random } from './random';

const RESULTS = 'MissionResultsReducer';
const { write } = stateFiles;

type Setup = {
  watchers: Watcher[];
  slices: Parameters<typeof startApp>[1];
  traffic: Traffic;
  diary: Diary;
  /** Called when all that was done so far is in the files. */
  onWritten?: () => void;
  onRestart?: () => void;
};

/**
 * Starts the app on a phone with a poor connection, where it may be ended at any moment. The clock must be a fake one.
 */
export const startPhone = async (random: Random, { watchers, slices, traffic, diary, onWritten, onRestart }: Setup) => {
  const { chance, pick } = random;
  /** How many more files the app can write before it is ended. */
  let fuse = Number.POSITIVE_INFINITY;
  let ending: Promise<void> | undefined;
  let writing = 0;
  let hasWritten = false;

  // Often ends the app just after a new id has come. That is the worst moment, because the id changes several files.
  const network = startNetwork(random, traffic, () => {
    if (!network.isCalm && !phone.isSpared && chance(0.15)) fuse = pick([0, 1, 1, 2]);
  });
  const isFromRefresh = (id: unknown): boolean =>
    running.select(getMissionResultList).some((result) => result.id === id && !result.unsavedMissionId);
  jest.spyOn(stateFiles, 'write').mockImplementation(async (name, text) => {
    if (fuse-- <= 0) {
      ending ??= endApp();
      return;
    }
    const isResults = name === RESULTS || name === changesFileOf(RESULTS);
    const noteWritten = isResults ? network.beginResults(text, isFromRefresh) : undefined;
    writing += 1;
    await write(name, text);
    writing -= 1;
    hasWritten = true;
    noteWritten?.();
  });
  let running = await startApp(watchers, slices);
  const { deviceInfo } = running.store.getState().NativeCapabilitiesReducer;
  await app.flush();
  hasWritten = false;

  const restart = async () => {
    await ending;
    network.cut();
    jest.setSystemTime(Date.now() + 1000);
    [fuse, ending] = [Number.POSITIVE_INFINITY, undefined];
    diary.kill();
    running = await startApp(watchers);
    hasWritten = false;
    phone.dispatch(updateDeviceInfo(deviceInfo));
    phone.connect(network.isOnline);
    onRestart?.();
  };

  const phone = {
    network,
    /** Whether the app keeps running from now on. */
    isSpared: false,
    dispatch: (action: UnknownAction) => {
      running.dispatch(action);
    },
    state: () => running.store.getState(),
    select: <T>(selector: (state: RootState) => T) => running.select(selector),

    connect: (isOnline: boolean) => {
      network.isOnline = isOnline;
      const { fetch } = window;
      window.device.network.setOffline(!isOnline);
      window.fetch = fetch; // the fake server's, which takes the photos
      phone.dispatch(checkDeviceConnection(isOnline));
    },

    /** Ends the app, at once or between two of its next files. What it has not written by then is lost. */
    kill: () => {
      if (phone.isSpared) return;
      fuse = pick([0, 0, 1, 1, 2]);
      if (fuse === 0) ending = endApp();
    },
    spare: () => {
      phone.isSpared = true;
      fuse = Number.POSITIVE_INFINITY;
    },

    /**
     * Lets the app finish what needs no time, and starts it again if it has been ended. Call it after everything that
     * is done to the phone.
     */
    settle: async (): Promise<void> => {
      do await settle();
      while (writing > 0);
      if (ending) {
        await restart();
        return phone.settle();
      }
      network.noteSettled();
      if (!hasWritten) return;
      hasWritten = false;
      diary.write();
      onWritten?.();
    },

    /** Moves the clock to the next timer; false if there is none. */
    goOn: () => {
      const isWaiting = jest.getTimerCount() > 0;
      if (isWaiting) jest.advanceTimersToNextTimer();
      return isWaiting;
    },
    /** Moves the clock until there is no timer left. */
    runOut: async (look?: () => void) => {
      do {
        await phone.settle();
        look?.();
      } while (phone.goOn());
    },
    /** From here on the connection holds and the app keeps running. */
    calmDown: () => {
      phone.spare();
      network.isCalm = true;
      phone.connect(true);
    },
  };
  phone.connect(true);
  return phone;
};

export type Phone = Awaited<ReturnType<typeof startPhone>>;
