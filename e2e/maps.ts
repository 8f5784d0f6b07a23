import type { Page } from '@playwright/test';
import type { LngLat } from '@/features/map/types';

export const AERODROME: LngLat = [149.14, -35.3];

/** Functions to look at and move the map with this label. */
export const mapNamed = (label: string) => ({
  painted: async (page: Page) => (await page.evaluate((name) => window.device.map?.(name)?.painted(), label)) ?? [],
  lookAt: async (page: Page, center: LngLat, zoom = 16) => {
    await page.waitForFunction((name) => window.device.map?.(name), label);
    await page.evaluate(([name, camera]) => window.device.map(name)?.moveTo(camera, 0), [
      label,
      { center, zoom },
    ] as const);
  },
});
