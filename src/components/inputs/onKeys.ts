type KeyEvent = { key: string; preventDefault: () => void };

/** Properties for a control that answers keys in a browser, which then does not scroll on them. Phones ignore them. */
export const onKeys = (handlers: { [key: string]: () => void }): object => ({
  onKeyDown: (event: KeyEvent) => {
    const handler = handlers[event.key];
    if (!handler) return;
    event.preventDefault();
    handler();
  },
});
