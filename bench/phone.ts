// Runs the built app in a browser and measures it from outside. Nothing in the app is replaced.
import { setTimeout as pause } from 'node:timers/promises';
import type { Browser, Page } from '@playwright/test';
import { updateLastSyncDateTime } from '@/features/missions/actions/sync';
import { openMissions, type Server, work } from '../e2e/test';
import config from '../playwright.config';

declare global {
  interface Window {
    /** Bytes written to the browser's database since the page was opened. */
    written: number;
    /** Milliseconds from the call of the page to its first text. */
    shownAfter?: number;
  }
}

const watch = () => {
  window.written = 0;
  const { put } = IDBObjectStore.prototype;
  IDBObjectStore.prototype.put = function (value, key) {
    // Counts characters as bytes, since nearly all are ASCII. To encode them would take long, and spoil the
    // measurement.
    window.written += value?.length ?? value?.size ?? value?.byteLength ?? JSON.stringify(value).length;
    return put.call(this, value, key);
  };
  new MutationObserver((_, observer) => {
    if (!document.getElementById('root')?.textContent) return;
    window.shownAfter = performance.now();
    observer.disconnect();
  }).observe(document, { childList: true, subtree: true });
};

/** Opens a browser in which the app has never run. */
export const newPhone = async (browser: Browser, { url }: Server) => {
  const { locale, timezoneId, viewport, permissions, geolocation } = config.use ?? {};
  const context = await browser.newContext({ baseURL: url, locale, timezoneId, viewport, permissions, geolocation });
  context.setDefaultTimeout(120000);
  await context.addInitScript(watch);
  return context.newPage();
};

export const getWritten = (page: Page) => page.evaluate(() => window.written);

/** Waits until the app has sent and written nothing for a while. */
export const settle = async (page: Page, server: Server) => {
  let before: string | undefined;
  for (let round = 0; round < 60; round++) {
    await page.evaluate(() => window.device.app.flush());
    const requests = await server.requests(/mobileapi|find/);
    const now = `${requests} ${await getWritten(page)}`;
    if (now === before && !requests.some((request) => request.endsWith(' null'))) return;
    before = now;
    await pause(2000);
  }
  throw new Error('The app does not come to rest.');
};

/** Opens the app with Ann signed in, and waits until the list of missions is shown and nothing is loading. */
export const signedInPhone = async (browser: Browser, server: Server, extras: object) => {
  await server.control('POST', 'reset', extras);
  const page = await newPhone(browser, server);
  await openMissions(page, server);
  await work(page, updateLastSyncDateTime()); // as on every phone in use: the menu shows that time
  await settle(page, server);
  return page;
};
