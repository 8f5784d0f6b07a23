import type { LngLat, MapFeature } from '../src/features/map/types';
import { AERODROME, mapNamed } from './maps';
import { expect, mission, openMissions, press, restart, test } from './test';

test.use({ contextOptions: { reducedMotion: 'reduce' } });

const MAP = 'Mission map';

const { lookAt, painted } = mapNamed(MAP);

test('a tap names an aerodrome, and a layer that is switched off stays off', async ({ page, server }) => {
  await openMissions(page, server);
  await mission(page, 'Dam survey').click();
  await press(page, 'Full map');
  await lookAt(page, AERODROME, 14);
  await expect.poll(() => painted(page)).toContain('aus_aerodromes');
  await page.getByRole('region', { name: MAP }).click();
  await expect(page.getByText('Burrow Lake (YBBB)')).toBeVisible();

  await press(page, 'Close', 'Map layers');
  await page.getByRole('checkbox', { name: 'Aerodromes' }).click();
  await expect.poll(() => painted(page)).not.toContain('aus_aerodromes');

  const next = await restart(page);
  await press(next, 'Full map');
  await lookAt(next, AERODROME, 14);
  await expect.poll(() => painted(next)).toContain('aus_data_controlled');
  expect(await painted(next)).not.toContain('aus_aerodromes');
  expect(await server.requests(/mapStyle/)).toHaveLength(1);
});

test('without a base map the areas are still drawn, and only the flight area has that name', async ({
  page,
  server,
}) => {
  await page.setViewportSize({ width: 1400, height: 820 });
  await page.route('**/map/styles/*', (route) => route.abort());
  await openMissions(page, server);
  await mission(page, 'Bridge forms').click();
  await expect.poll(() => painted(page)).toContain('mission-flight-area-2_fillLayer');
  const area = await page.evaluate((name) => window.device.map(name)?.sources()[0], MAP);
  const { centerPosition } = (area as unknown as { shape: MapFeature }).shape.properties ?? {};
  await lookAt(page, centerPosition as LngLat, 17.5);
  await expect.poll(() => painted(page)).toContain('mission-flight-area-2_fillLayer');
  await expect
    .poll(async () => (await painted(page)).filter((id) => id.endsWith('_symbolLayer')))
    .toEqual(['mission-flight-area-label-0_symbolLayer']);
});
