import { type ReactNode, useSyncExternalStore } from 'react';
import { persistor } from './store/store';

/** Draws nothing until the stored state is there. */
export const PersistGate = ({ children }: { children: ReactNode }) =>
  useSyncExternalStore(persistor.subscribe, persistor.isLoaded) ? children : null;
