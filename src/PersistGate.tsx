import { type ReactNode, useSyncExternalStore } from 'react';
import { persistor } from './store/store';

/** Renders nothing until the stored state has been loaded. */
export const PersistGate = ({ children }: { children: ReactNode }) =>
  useSyncExternalStore(persistor.subscribe, persistor.isLoaded) ? children : null;
