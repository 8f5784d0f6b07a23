import { alerts } from '../alerts';
import { failure } from '../failure';
import { createOidc, type OutsidePage } from './client';
import type { Oidc } from './types';

const RETURN_PATH = '/callback';
const CHANNEL = 'sign-in';

const openWindow = () => {
  const left = Math.max(0, (window.screen.width - 480) / 2);
  return window.open('', CHANNEL, `width=480,height=720,left=${left}`);
};

/** If the browser has blocked the sign-in window, asks the user for a tap, after which the browser allows one. */
const askToOpen = async () => {
  let popup: Window | null = null;
  const open = {
    text: 'Open',
    onPress: () => {
      popup = openWindow();
    },
  };
  await alerts.show('Sign in', 'Your browser kept the sign-in window closed.', [
    { text: 'Cancel', style: 'cancel' },
    open,
  ]);
  return popup as Window | null;
};

const openPage = (): OutsidePage => {
  let popup = openWindow();
  let end = () => {};

  return {
    show: async (url) => {
      popup ??= await askToOpen();
      const page = popup;
      if (!page) return null;
      const state = new URL(url).searchParams.get('state');
      const channel = new BroadcastChannel(CHANNEL);
      page.location.href = url;
      page.focus();
      const returned = await new Promise<string | null>((resolve) => {
        // The window may close before its last message has come.
        const watch = setInterval(() => page.closed && setTimeout(end, 300), 500);
        end = () => {
          clearInterval(watch);
          resolve(null);
        };
        channel.onmessage = ({ data }) => {
          if (new URL(data).searchParams.get('state') !== state) return;
          clearInterval(watch);
          resolve(data);
        };
      });
      channel.close();
      return returned;
    },
    close: () => {
      end();
      popup?.close();
    },
  };
};

const client = createOidc({
  openPage,
  redirectUrlOf: () => window.location.origin + RETURN_PATH,
  visitEndSession: async (url) => {
    const reply = await fetch(url, { redirect: 'manual' }).catch(() => {
      throw failure('Network error', {});
    });
    if (reply.type !== 'opaqueredirect' && !reply.ok) throw failure(`The sign-out was refused: ${reply.status}`, {});
  },
});

export const oidc = {
  ...client,
  /** Runs in the sign-in window: passes its address to the page that opened it, which completes the sign-in. */
  completeSignIn: () => {
    if (window.location.pathname !== RETURN_PATH) return false;
    new BroadcastChannel(CHANNEL).postMessage(window.location.href);
    document.body.textContent = 'You can close this window.';
    window.close();
    return true;
  },
} satisfies Oidc;
