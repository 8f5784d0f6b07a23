import { appState } from '.';

export const untilActive = () =>
  new Promise<void>((resolve) => {
    if (appState.current() === 'active') return resolve();
    const stop = appState.watch((state) => {
      if (state !== 'active') return;
      stop();
      resolve();
    });
  });
