import type { Page } from '@playwright/test';
import { AERODROME, mapNamed } from './maps';
import { expect, press, signIn, test } from './test';

test.use({ contextOptions: { reducedMotion: 'reduce' } });

const MAP = 'Airspace map';
const CHECK = '/mobileapi/airspace/check';
const RESULT = 'Airspace check result';

const layers = (page: Page) =>
  page.evaluate(
    (name) =>
      window.device
        .map(name)
        ?.sources()
        .flatMap((source) => source.layers) ?? [],
    MAP,
  );
const styleOf = async (page: Page, suffix: string) => (await layers(page)).find(({ id }) => id.endsWith(suffix))?.style;
const { lookAt, painted: paintedLayers } = mapNamed(MAP);
const painted = async (page: Page) => (await paintedLayers(page)).join();

/** Signs Ben in. His organisation starts on the airspace map. */
const signInAsBen = async (page: Page) => {
  await page.goto('/');
  await page.waitForFunction(() => window.device?.position);
  await page.evaluate(() => window.device.position.set({ latitude: -35.3, longitude: 149.1 }));
  await press(page, 'Continue');
  await signIn(page, 'TAP TO START', 'ben');
};

test('a pilot taps a point, learns that they cannot fly there, and checks again', async ({ page, server }) => {
  const checks: { location: { type: string }; startTime: string; endTime: string }[] = [];
  page.on('request', (request) => request.url().endsWith(CHECK) && checks.push(request.postDataJSON()));
  await signInAsBen(page);
  await expect(page.getByRole('button', { name: RESULT })).toBeDisabled();
  await expect(page.getByText('Waiting for GPS')).toHaveCount(0);
  await lookAt(page, AERODROME);

  // Press both points at once: after a pause the disclaimer would cover the second one.
  await server.control('POST', 'rules', { path: CHECK, times: 1, delayMs: 1500 });
  await page.evaluate(
    ([name, second]) => {
      window.device.map(name)?.press([149.1, -35.3]);
      window.device.map(name)?.press(second);
    },
    [MAP, AERODROME] as const,
  );
  await expect.poll(() => styleOf(page, '_fillLine')).toMatchObject({ lineDasharray: [4, 4] });
  await expect(page.getByText('IMPORTANT NOTICE')).toBeVisible();
  await press(page, 'OK');
  await expect.poll(() => styleOf(page, 'checkpointImage')).toMatchObject({ iconImage: 'MARKER_AIRSPACE_BLOCK' });
  expect(await styleOf(page, '_symbolLayer')).toMatchObject({ textField: '50 m' });
  await expect.poll(() => painted(page)).toMatch(/_symbolLayer/);
  await expect.poll(() => painted(page)).toMatch(/checkpointImage/);
  expect(checks).toMatchObject([
    { location: { type: 'Polygon' }, maximumHeight: 400, ruleset: 'EXCLUDED', jurisdiction: 'AUS', rpaList: [] },
  ]);
  expect(checks.map(({ startTime, endTime }) => Date.parse(endTime) - Date.parse(startTime))).toEqual([3600000]);

  await press(page, RESULT);
  await expect(page.getByRole('button', { name: 'YOU CANNOT FLY HERE (Tap to Close)' })).toBeVisible();
  await page.mouse.click(5, 500);
  await expect(page.getByText('YOU CANNOT FLY HERE')).toHaveCount(0);
  await expect(page.getByLabel('Checking the airspace')).toHaveCount(0);
  expect(checks).toHaveLength(1);

  const lookUps = await server.requests(/jurisdiction|airspace\/notifications/);
  await page.mouse.click(100, 500);
  await expect.poll(() => server.requests(/airspace\/check 200/)).toHaveLength(2);
  expect(await server.requests(/jurisdiction|airspace\/notifications/)).toEqual(lookUps);
  const [first, second] = checks.map(({ startTime }) => Date.parse(startTime));
  expect(second).toBeGreaterThan(first ?? 0);

  await press(page, 'Mission list');
  await expect(page.getByText('Org last synced')).toBeVisible();
});

test('a notice that forbids flying marks the checked place red, even if the airspace is clear', async ({ page }) => {
  await signInAsBen(page);
  await lookAt(page, [149.12, -35.32]);
  await page.mouse.click(100, 500);
  await press(page, 'OK');
  await expect.poll(() => styleOf(page, 'checkpointImage')).toMatchObject({ iconImage: 'MARKER_AIRSPACE_BLOCK' });
  await press(page, RESULT);
  await expect(page.getByRole('button', { name: 'YOU CANNOT FLY HERE (Tap to Close)' })).toBeVisible();
});

test('a new radius is checked, and after a failed check no earlier result is shown', async ({ page, server }) => {
  await signInAsBen(page);
  await lookAt(page, AERODROME);
  await page.mouse.click(100, 500);
  await press(page, 'OK', RESULT, 'Flight radius: 50 m');
  await page.getByRole('radio', { name: '200m' }).click();
  await expect.poll(() => server.requests(/airspace\/check 200/)).toHaveLength(2);
  expect(await styleOf(page, '_symbolLayer')).toMatchObject({ textField: '200 m' });

  await page.setViewportSize({ width: 844, height: 390 });
  await expect(page.getByRole('dialog').getByText('YOU CANNOT FLY HERE')).toBeVisible();
  await server.control('POST', 'rules', { path: CHECK, times: 1, status: 500 });
  await press(page, 'Flight height: 400 ft');
  await page.getByRole('radio', { name: '250 ft' }).click();
  await expect(page.getByText('Airspace could not be checked')).toBeVisible();
  await expect(page.getByText('YOU CANNOT FLY HERE')).toHaveCount(0);
  await expect(page.getByRole('button', { name: RESULT })).toBeDisabled();
  expect(await styleOf(page, '_fillLayer')).toMatchObject({ fillColor: 'transparent' });

  await page.mouse.click(300, 250);
  await expect(page.getByRole('button', { name: RESULT })).toBeEnabled();
  expect(await styleOf(page, '_symbolLayer')).toMatchObject({ textField: '50 m' });
});

test('the layer information belongs to the checked point, even if the pilot has tapped elsewhere since', async ({
  page,
}) => {
  const zone = page.getByText('Burrow Lake control zone');
  const openInfo = async () => {
    await press(page, RESULT);
    await page.getByRole('tab', { name: 'INFO' }).click();
  };
  const showZone = async () => {
    await lookAt(page, AERODROME);
    await expect.poll(() => painted(page)).toMatch(/aus_data_controlled/);
  };
  await signInAsBen(page);
  await showZone();
  await page.mouse.click(100, 500);
  await press(page, 'OK');
  await openInfo();
  await expect(zone).toBeVisible();

  await page.mouse.click(5, 500);
  await lookAt(page, [148.5, -35.3]);
  await expect.poll(() => painted(page)).not.toMatch(/aus_data_controlled/);
  await page.mouse.click(100, 500);
  await openInfo();
  await expect(page.getByText('CLEAR FOR TAKEOFF')).toBeVisible();
  await expect(zone).toHaveCount(0);

  await showZone();
  await page.mouse.click(5, 500);
  await openInfo();
  await expect(page.getByText('CLEAR FOR TAKEOFF')).toBeVisible();
  await expect(zone).toHaveCount(0);
});

test('a marker whose picture is still loading causes no warning', async ({ page }) => {
  const warnings: string[] = [];
  page.on('console', (message) => message.text().includes('MARKER_') && warnings.push(message.text()));
  await page.route(/Marker-Airspace/, () => {});
  await signInAsBen(page);
  await lookAt(page, AERODROME);
  await page.mouse.click(100, 500);
  await press(page, 'OK');
  await expect.poll(() => painted(page)).toMatch(/_symbolLayer/);
  expect(warnings).toEqual([]);
});
