import { readFile } from 'node:fs/promises';
import type { Page } from '@playwright/test';
import { showCard } from './flying';
import { row } from './planning';
import { expect, mission, openMissions, press, restart, test, work } from './test';

const showAttachments = async (page: Page) => {
  await page.getByRole('dialog').getByRole('button', { name: 'Mission Finished' }).click(); // folds the summary
  await mission(page, 'Pylon run').last().click();
  await showCard(page, 'Mission Attachments');
};

test('files are added, fetched and renamed; offline changes survive a restart and reach the server once', async ({
  page,
  context,
  server,
}) => {
  await openMissions(page, server);
  await mission(page, 'Pylon run').click();
  await page.getByRole('button', { name: 'Full map' }).waitFor();
  await showAttachments(page);
  await press(page, 'DOWNLOAD ALL');
  await expect(row(page, 'DOWNLOAD ALL')).toBeHidden();
  const opened = page.waitForEvent('download');
  await row(page, 'Notes').click();
  expect(await readFile(await (await opened).path(), 'utf8')).not.toBe('');

  await context.setOffline(true);
  await row(page, 'Notes').click({ delay: 800 });
  await page.getByLabel('File name').fill('Briefing');
  await press(page, 'Rename', 'ADD NEW');
  const chooser = page.waitForEvent('filechooser');
  await press(page, 'Add a file from your device');
  await (await chooser).setFiles({ name: 'Permit 50%.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF') });
  await press(page, 'ADD NEW', 'Take a photo', 'Capture photo', 'Use Photo');
  for (const name of ['Briefing', 'Permit 50%', /On-site_IMG_\d{8}_\d{6}/]) await expect(row(page, name)).toBeVisible();

  const again = await restart(page);
  await again.getByRole('button', { name: 'Full map' }).waitFor();
  await context.setOffline(false);
  const path = '/mobileapi/user/missions/1007/attachments';
  await expect
    .poll(() => server.requests(/^(POST|PUT).*attachments/))
    .toEqual([`POST ${path} 200`, `POST ${path} 200`, `PUT ${path}/4002/details 200`]);
  const stored = await server.control<{ mission: { attachments: object[] } }>('GET', 'missions/1007');
  expect(stored.mission.attachments.slice(1)).toMatchObject([
    { name: 'Briefing' },
    { name: 'Permit 50%', contentType: 'application/pdf' },
    { contentType: 'image/jpeg' },
  ]);
});

test('a required photo taken offline survives a restart and reaches the server with its own flight', async ({
  page,
  context,
  server,
}) => {
  const missionId = 1002;
  await openMissions(page, server);
  await mission(page, 'Bridge forms').click();
  await expect.poll(() => server.requests(/1002\/documentation 200/)).not.toEqual([]);
  await work(page, { type: 'start_mission', payload: { missionId, registerPrimaryDevice: true } });
  await expect.poll(() => server.requests(/deviceRole 200/)).not.toEqual([]);

  await context.setOffline(true);
  await work(
    page,
    { type: 'new_sortie', payload: { missionId, pilotId: 7, craftId: 41, batterySetId: 61 } },
    { type: 'update_mission_step', payload: { missionId, nextMainStep: 'postFlight', nextSubStep: 'postFlight' } },
  );
  await row(page, 'RPA photo').click();
  await press(page, 'Take Photo', 'Capture photo', 'Use Photo');
  await row(page, 'Photo 1 of 1').waitFor();

  const again = await restart(page);
  await row(again, 'Photo 1 of 1').waitFor();
  await context.setOffline(false);
  await press(again, 'Done');
  await expect
    .poll(() => server.requests(/^POST.*attachments/))
    .toEqual([expect.stringMatching(/missions\/1002\/flights\/\d+\/attachments 200$/)]);
  const stored = await server.control<{ mission: { flightAttachments: object } }>('GET', `missions/${missionId}`);
  expect(Object.values(stored.mission.flightAttachments)).toMatchObject([
    [{ name: expect.stringMatching(/^Sortie_IMG_\d{8}_\d{6}$/), requirementId: 952, contentType: 'image/jpeg' }],
  ]);
});
