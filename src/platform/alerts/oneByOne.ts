import { createQueue } from '../createQueue';
import type { AlertButton, AlertOptions, Alerts } from './types';

export type Alert = { title: string; message?: string; buttons: AlertButton[]; options: AlertOptions };

/**
 * Shows an alert when the one before it is answered: Android would close the first for the second. What is asked already,
 * as after a double tap, is not asked once more.
 */
export const oneByOne = (present: (alert: Alert) => Promise<string | null>): Alerts['show'] => {
  const next = createQueue();
  const open = new Map<string, Promise<string | null>>();
  return (title, message, buttons = [{ text: 'OK' }], options = {}) => {
    const question = JSON.stringify([title, message, buttons]);
    const asked =
      open.get(question) ??
      next(() => present({ title, message, buttons, options })).finally(() => open.delete(question));
    open.set(question, asked);
    return asked;
  };
};
