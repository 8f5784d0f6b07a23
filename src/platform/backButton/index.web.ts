import { offerToTests } from '../testDevice';
import type { BackButton } from './types';

let handlers: (() => boolean)[] = [];

const press = () => {
  [...handlers].reverse().some((handler) => handler());
};

// Listens at the window, which gets the key last, so that an open dialog can keep it to itself.
window.addEventListener('keydown', ({ key, isComposing, defaultPrevented }) => {
  if (key === 'Escape' && !isComposing && !defaultPrevented) press();
});

/** In a browser the Escape key is the phone's back button. */
export const backButton = {
  watch: (handler) => {
    const own = () => handler();
    handlers = [...handlers, own];
    return () => {
      handlers = handlers.filter((one) => one !== own);
    };
  },
} satisfies BackButton;

offerToTests('back', press);
