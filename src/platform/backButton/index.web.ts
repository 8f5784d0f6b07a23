import { offerToTests } from '../testDevice';
import type { BackButton } from './types';

let handlers: (() => boolean)[] = [];

const press = () => {
  [...handlers].reverse().some((handler) => handler());
};

// Last in line, so that an open dialog can keep the key to itself.
window.addEventListener('keydown', ({ key, isComposing, defaultPrevented }) => {
  if (key === 'Escape' && !isComposing && !defaultPrevented) press();
});

/** The Escape key is the phone's back button. */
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
