import type { AlertButton, AlertOptions, Alerts } from './types';

export type Alert = { title: string; message?: string; buttons: AlertButton[]; options: AlertOptions };

/** Shows an alert when the one before it is answered: Android would close the first for the second. */
export const oneByOne = (present: (alert: Alert) => Promise<string | null>): Alerts['show'] => {
  let last: Promise<unknown> = Promise.resolve();
  return (title, message, buttons = [{ text: 'OK' }], options = {}) => {
    const answer = last.then(() => present({ title, message, buttons, options }));
    last = answer;
    return answer;
  };
};
