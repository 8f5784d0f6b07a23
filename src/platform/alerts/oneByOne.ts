import { createQueue } from '../createQueue';
import type { AlertButton, AlertOptions, Alerts } from './types';

export type Alert = { title: string; message?: string; buttons: AlertButton[]; options: AlertOptions };

/**
 * Shows each alert only after the one before it was answered, since Android would close the first for the second. An
 * alert that is open or waiting already, as after a double tap, is not shown again.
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
