import type { Keyboard } from './types';

/** The keyboard counts as open if it covers more than this, which is more than the browser's own bars take. */
const LOWEST_KEYBOARD = 150;

export const keyboard = {
  dismiss: () => {
    if (document.activeElement instanceof HTMLElement) document.activeElement.blur();
  },
  // On a phone's browser the keyboard covers part of the window; elsewhere there is none.
  watch: (listener) => {
    const view = window.visualViewport;
    let isShown = false;
    const measure = () => {
      const now = window.innerHeight - (view?.height ?? 0) * (view?.scale ?? 1) > LOWEST_KEYBOARD;
      if (now === isShown) return;
      isShown = now;
      listener(now);
    };
    view?.addEventListener('resize', measure);
    return () => view?.removeEventListener('resize', measure);
  },
} satisfies Keyboard;
