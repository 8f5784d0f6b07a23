// The built app in a browser, watched from outside: nothing of it is replaced.
import { setTimeout as pause } from 'node:timers/promises';
import type { Browser, Page } from '@playwright/test';
import { updateLastSyncDateTime } from '@/features/missions/actions/sync';
import { openMissions, type Server, work } from '../e2e/test';
import config from '../playwright.config';

declare global {
  interface Window {
    /** Bytes handed to the browser's database since the page was opened. */
    written: number;
    /** Milliseconds from the call of the page to its first text. */
    shownAfter?: number;
  }
}

const watch = () => {
  window.written = 0;
  const { put } = IDBObjectStore.prototype;
  IDBObjectStore.prototype.put = function (value, key) {
    // Characters stand for bytes: nearly all are ASCII, and encoding them would be a long task of the bench's own.
    window.written += value?.length ?? value?.size ?? value?.byteLength ?? JSON.stringify(value).length;
    return put.call(this, value, key);
  };
  new MutationObserver((_, observer) => {
    if (!document.getElementById('root')?.textContent) return;
    window.shownAfter = performance.now();
    observer.disconnect();
  }).observe(document, { childList: true, subtree: true });
};

/** A device on which the app has never run. */
export const newPhone = async (browser: Browser, { url }: Server) => {
  const { locale, timezoneId, viewport, permissions, geolocation } = config.use ?? {};
  const context = await browser.newContext({ baseURL: url, locale, timezoneId, viewport, permissions, geolocation });
  context.setDefaultTimeout(120000);
  await context.addInitScript(watch);
  return context.newPage();
};

export const getWritten = (page: Page) => page.evaluate(() => window.written);

/** Returns when the app has neither asked nor written anything for a while. */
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

/** Ann's phone, at rest on the list of missions. */
export const signedInPhone = async (browser: Browser, server: Server, extras: object) => {
  await server.control('POST', 'reset', extras);
  const page = await newPhone(browser, server);
  await openMissions(page, server);
  await work(page, updateLastSyncDateTime()); // as on every phone that has sent something: the menu shows that time
  await settle(page, server);
  return page;
};
