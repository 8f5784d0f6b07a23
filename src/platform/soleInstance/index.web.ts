import type { SoleInstance } from './types';

const LOCK = 'orvane';

/** Asks for the lock, which is kept until the page is closed. Completes with whether it was given. */
const hold = (options: LockOptions) =>
  new Promise<boolean>((resolve, reject) => {
    navigator.locks
      .request(LOCK, options, (lock) => {
        resolve(lock !== null);
        return lock && new Promise<never>(() => {});
      })
      .catch(reject);
  });

const waitForTurn = async () => {
  if (await hold({ ifAvailable: true })) return;
  const line = document.createElement('p');
  line.setAttribute('role', 'status');
  line.style.cssText = 'margin: 0; padding: 48px 24px; font: 18px/1.4 sans-serif; text-align: center';
  line.textContent = 'Orvane is open in another tab. Close that one to go on here.';
  document.body.prepend(line);
  await hold({}).finally(() => line.remove());
};

export const soleInstance = {
  run: (start) => {
    // Starts in any case: a page that another machine serves without TLS has no locks.
    waitForTurn().then(start, start);
  },
} satisfies SoleInstance;
