import { randomId } from '../randomId';
import type { Alert } from './oneByOne';

const font = (face: string) => `'Roboto-${face}', Roboto, system-ui, sans-serif`;
const BLUE = '#0072D6';
const RED = '#AF0000';

const STYLES = {
  backdrop: `position:fixed;inset:0;z-index:10000;display:flex;align-items:center;justify-content:center;padding:24px;
    box-sizing:border-box;background:rgba(0,0,0,.5);font-family:${font('Regular')}`,
  box: `display:flex;flex-direction:column;width:100%;max-width:400px;max-height:100%;box-sizing:border-box;
    padding:24px 24px 12px;border-radius:12px;outline:none;background:#fff;color:#000;box-shadow:0 8px 32px rgba(0,0,0,.4)`,
  title: `margin:0 0 12px;font:700 20px/1.3 ${font('Bold')}`,
  message: 'margin:0;overflow:auto;white-space:pre-wrap;overflow-wrap:anywhere;font-size:17px;line-height:1.45',
  row: 'display:flex;flex-wrap:wrap;justify-content:flex-end;gap:4px;margin-top:16px',
  stacked: 'flex-direction:column;align-items:flex-end',
  button: `min-height:48px;min-width:64px;padding:0 14px;border:0;border-radius:8px;background:none;cursor:pointer;
    font:700 17px ${font('Bold')}`,
};

const element = <K extends keyof HTMLElementTagNameMap>(name: K, style: string, text = '') => {
  const made = document.createElement(name);
  made.style.cssText = style;
  made.textContent = text;
  return made;
};

/**
 * Adds the dialog to the page outside the app's own elements, so that it lies above everything, as a phone's alert
 * does.
 */
export const showDialog = ({ title, message, buttons, options }: Alert) =>
  new Promise<string | null>((resolve) => {
    const before = document.activeElement;
    const id = `alert-${randomId()}`;
    const backdrop = element('div', STYLES.backdrop);
    const box = element('div', STYLES.box);
    const heading = element('h2', STYLES.title, title);
    const text = element('p', STYLES.message, message);
    const row = element('div', buttons.length > 2 ? `${STYLES.row};${STYLES.stacked}` : STYLES.row);

    const close = (answer: string | null, callback?: () => void) => {
      if (!backdrop.isConnected) return;
      backdrop.remove();
      window.removeEventListener('keydown', onKey, true);
      if (before instanceof HTMLElement) before.focus();
      resolve(answer);
      callback?.();
    };
    const dismiss = () => {
      if (options.cancelable) close(null, options.onDismiss);
    };

    const controls = buttons.map(({ text: label, style, onPress }) => {
      const button = element('button', `${STYLES.button};color:${style === 'destructive' ? RED : BLUE}`, label);
      button.type = 'button';
      button.onclick = () => close(label, onPress);
      return button;
    });

    // Takes the key before the app behind the dialog gets it, wherever the focus is.
    const onKey = (event: KeyboardEvent) => {
      if (event.key !== 'Escape' && event.key !== 'Tab') return;
      event.stopPropagation();
      event.preventDefault();
      if (event.key === 'Escape') return dismiss();
      const at = controls.indexOf(document.activeElement as HTMLButtonElement);
      const next = event.shiftKey ? Math.max(at, 0) - 1 : at + 1;
      controls.at(next % controls.length)?.focus();
    };

    heading.id = `${id}-title`;
    text.id = `${id}-text`;
    box.setAttribute('role', 'alertdialog');
    box.setAttribute('aria-modal', 'true');
    box.setAttribute('aria-labelledby', heading.id);
    if (message) box.setAttribute('aria-describedby', text.id);
    box.tabIndex = -1;

    backdrop.onclick = ({ target }) => {
      if (target === backdrop) dismiss();
    };

    row.append(...controls);
    box.append(heading, ...(message ? [text] : []), row);
    backdrop.append(box);
    document.body.append(backdrop);
    window.addEventListener('keydown', onKey, true);
    box.focus();
  });
