import { combineReducers, configureStore, Tuple } from '@reduxjs/toolkit';
import createSagaMiddleware from 'redux-saga';
import { app } from '@/core/app';
import { resetSession } from '@/core/session';
import { initialNativeCapabilitiesState } from '@/features/device/types';
import { stateFiles } from '@/platform/stateFiles';
import { changesFileOf } from '@/store/files/storedFile';
import { withStoredState } from '@/store/loadState';
import { persistStore } from '@/store/persistence';
import { reducers } from '@/store/reducers';
import type { RootState } from '@/store/rootState';
import type { Watcher } from '@/store/sagas/startWatchers';
import { rootKey, sliceKeys } from '@/store/storedKeys';
import { buildOrganisation, buildPerson, DEVICE_ID } from './builders';

type Slices = { [Slice in keyof RootState]?: Partial<RootState[Slice]> };

/** The state while Ada is signed in on her own phone, with a connection and automatic sync. */
export const signedIn = {
  AuthReducer: { user: { ...buildPerson(), email: 'ada@example.com', phoneNumber: null } },
  NativeCapabilitiesReducer: {
    isConnected: true,
    deviceInfo: { ...initialNativeCapabilitiesState.deviceInfo, uniqueId: DEVICE_ID, deviceName: 'Phone' },
  },
  MissionListReducer: { organisationList: [buildOrganisation()], orgSelected: 5 },
} satisfies Slices;

let end: (() => Promise<void>) | undefined;

/** Ends the running app, which writes its state a last time. */
export const endApp = async () => {
  const ending = end?.();
  end = undefined;
  await ending;
};

/**
 * Starts the real store with its files and only these watchers; an app that still runs is ended first. With `slices`
 * the phone is new and its state begins with these fields; without them the app starts again from its files. Call it
 * before the test switches to a fake clock.
 */
export const startApp = async (watchers: Watcher[], slices?: Slices) => {
  await endApp();
  resetSession();
  if (slices)
    for (const { name } of [rootKey, ...sliceKeys])
      await Promise.all([name, changesFileOf(name)].map(stateFiles.remove));

  let last: RootState | undefined;
  const saga = createSagaMiddleware({ effectMiddlewares: [(next) => (effect) => !last && next(effect)] });
  const store = configureStore({
    reducer: withStoredState(combineReducers(reducers)),
    middleware: () => new Tuple(saga),
  });
  const { flush } = persistStore({ ...store, getState: () => last ?? store.getState() });
  app.dispatch = store.dispatch;
  app.flush = flush;
  await flush();
  if (slices) store.dispatch({ type: 'stored_state_loaded', payload: slices });

  for (const watcher of watchers) saga.run(watcher);
  end = () => {
    last = store.getState(); // from here on the app's sagas do nothing
    return flush();
  };
  return {
    /** For a `Provider` around screens. */
    store,
    dispatch: store.dispatch,
    select: <T>(selector: (state: RootState) => T): T => selector(store.getState()),
  };
};
