import type { SoleInstance } from './types';

const LOCK = 'orvane';

/** Whether the lock was given. The browser takes it back when the page ends. */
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
    // A page that was served without TLS by another machine has no locks, and runs unguarded.
    waitForTurn().then(start, start);
  },
} satisfies SoleInstance;
