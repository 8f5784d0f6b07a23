type KeyEvent = { key: string; preventDefault: () => void };

/** Properties that let a control react to keys in a browser, without scrolling the page. Phones ignore them. */
export const onKeys = (handlers: { [key: string]: () => void }): object => ({
  onKeyDown: (event: KeyEvent) => {
    const handler = handlers[event.key];
    if (!handler) return;
    event.preventDefault();
    handler();
  },
});
