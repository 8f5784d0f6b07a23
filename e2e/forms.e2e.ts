import { expect, mission, openMissions, press, restart, slide, test } from './test';

test('a form survives the end of the app, is completed without a connection, and then reaches the server', async ({
  page,
  context,
  server,
}) => {
  await openMissions(page, server);
  await mission(page, 'Bridge forms').click();
  await slide(page, 'Slide For Pre-Departure');
  await expect(page.getByText('0 / 1')).toBeVisible();
  await press(page, 'All controls');
  await page.getByRole('textbox', { name: 'Vehicle', exact: true }).fill('ABC 123');
  await page.getByRole('textbox', { name: 'Charged batteries' }).fill('6');
  await context.setOffline(true);

  const again = await restart(page);
  await expect(again.getByRole('textbox', { name: 'Vehicle', exact: true })).toHaveValue('ABC 123');
  await again.getByRole('checkbox', { name: 'total fire ban' }).click();
  await press(again, 'Complete');
  await mission(again, 'Bridge forms').click();
  await expect(again.getByText('1 / 1')).toBeVisible();

  await context.setOffline(false);
  const held = async () => JSON.stringify(await server.control('GET', 'missions/1002'));
  await expect.poll(held).toContain('"1":["ABC 123"]');
  type Journal = { requests: { body?: { formResponses?: Record<string, object[]> } | null }[] };
  const { requests } = await server.control<Journal>('GET', 'requests');
  expect(requests.flatMap(({ body }) => body?.formResponses?.['pre-departure'] ?? [])).toEqual([
    {
      formId: 902,
      formVersionId: 1902,
      localId: expect.stringMatching(/^pre-departure-.+-902$/),
      requiringEntityType: expect.any(String),
      requiringEntityId: expect.any(Number),
      relatedEntityType: null,
      relatedEntityId: null,
      sections: [expect.anything(), expect.anything()],
      values: expect.objectContaining({ 1: ['ABC 123'], 3: ['6'], 10: ['true'] }),
      completed: true,
      needsSync: true,
    },
  ]);
});
