import { inTurn } from '../inTurn';
import type { AlertButton, AlertOptions, Alerts } from './types';

export type Alert = { title: string; message?: string; buttons: AlertButton[]; options: AlertOptions };

/** Shows an alert when the one before it is answered: Android would close the first for the second. */
export const oneByOne = (present: (alert: Alert) => Promise<string | null>): Alerts['show'] => {
  const next = inTurn();
  return (title, message, buttons = [{ text: 'OK' }], options = {}) =>
    next(() => present({ title, message, buttons, options }));
};
