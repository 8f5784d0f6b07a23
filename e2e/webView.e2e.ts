import type { Page } from '@playwright/test';
import { expect, mission, openMissions, press, test } from './test';

const heading = (page: Page, name: string) => page.getByRole('heading', { name, exact: true });

test('the tools get the session, and a foreign page gets nothing', async ({ page, server }) => {
  await server.control('PATCH', 'organisations/12', { featureFlags: ['orvaneCrpTools'] });
  await openMissions(page, server);
  await press(page, 'Menu', 'CRP Tools');
  const frame = page.frameLocator('iframe');
  await expect(frame.locator('#who')).toContainText('Ann');
  await expect(heading(page, 'CRP Tools')).toBeVisible();

  await frame.getByRole('link', { name: 'Foreign page' }).click();
  const received = frame.locator('#received');
  await received.evaluate((_, url) => {
    for (const text of [undefined, 'webview ready to login', '{"kcRefresh":"x"}'])
      parent.postMessage({ orvanePage: { url, canGoBack: true, text } }, '*');
  }, `${server.url}/webview/second`);
  await expect(received).toHaveText('nothing');

  // Renewing the session works only with the refresh token that the app had before.
  await press(page, 'Back');
  await frame.getByRole('button', { name: 'Renew session' }).click();
  await expect(frame.getByText('Session renewed')).toBeVisible();
  await press(page, 'Back');
  await expect(page.locator('iframe')).toHaveCount(0);
});

test("the planning form leads to the authority's pages and shows the result", async ({ page, server }) => {
  await openMissions(page, server);
  await page.getByRole('tab', { name: 'Drafts' }).click();
  await mission(page, 'Border line').click();
  await expect(page.getByRole('button', { name: 'Airspace Check, Pass' })).toBeEnabled();
  // The second time the app knows the mission's jurisdiction and does not look it up.
  await press(page, 'Back');
  await expect(heading(page, 'Plan Mission')).toBeHidden();
  await mission(page, 'Border line').click();
  await press(page, 'Authorisation, Valid');
  await expect(heading(page, 'Airspace Authorisation')).toBeVisible();
  await expect(page.locator('iframe')).toHaveAttribute('src', /\/airspace-authorisation\/1017$/);

  await page.frameLocator('iframe').getByRole('button', { name: 'Refuse' }).click();
  await expect(page.getByRole('button', { name: 'Authorisation, Invalid' })).toBeVisible();

  const summaries = async () => (await server.requests(/operation\/summary/)).length;
  const before = await summaries();
  await page.evaluate(() => {
    window.device.appState.set('background');
    window.device.appState.set('active');
  });
  await expect.poll(summaries).toBeGreaterThan(before);

  await page.evaluate(() => window.device.network.setOffline(true));
  await expect(page.getByRole('button', { name: /^Authorisation,/ })).toHaveCount(0);
  await expect(page.getByRole('button', { name: /^Airspace Check, Pass, last updated: / })).toBeVisible();
  await expect(page.getByText('Offline', { exact: true }).last()).toBeVisible();
});
