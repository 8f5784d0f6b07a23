import { findLateFiles, scriptsOf } from './scripts';
import { expect, mission, openMissions, press, restart, signIn, test } from './test';

test('the first script contains no code of the map, of GraphQL or of the main screens', () => {
  const { first, later } = scriptsOf(process.env.WEB_ROOT as string);
  expect(first).not.toEqual([]);
  expect(findLateFiles(first)).toEqual({ map: [], graphql: [], screens: [] });

  // Check that the search finds such files in the other scripts.
  const { graphql, screens } = findLateFiles(later);
  expect(graphql).not.toEqual([]);
  expect(screens).toContainEqual(expect.stringContaining('MissionList.tsx'));
});

test('the app waits for screens that cannot be fetched, and signs nobody out', async ({ page, context, server }) => {
  await openMissions(page, server);
  await context.route('**/MainStack-*.js', (route) => route.abort());
  const again = await restart(page);
  await expect(again.getByText('The app could not be loaded')).toBeVisible();

  await context.unroute('**/MainStack-*.js');
  await expect(mission(again, 'Dam survey')).toBeVisible();
});

test('a sign-in that fails because GraphQL cannot be fetched can be repeated', async ({ page, context, server }) => {
  await server.control('PATCH', 'users/7', { onboardingDone: true });
  await context.route('**/graphqlClient-*.js', (route) => route.abort());
  await page.goto('/');
  await press(page, 'Continue');
  await signIn(page);
  await expect(page.getByText('Failing to Get User Info')).toBeVisible();

  await context.unroute('**/graphqlClient-*.js');
  await press(page, 'Try Again');
  await expect(mission(page, 'Dam survey')).toBeVisible();
});

test('the gallery shows the UI kit', async ({ page }) => {
  await page.goto('/#gallery');
  await expect(page.getByRole('button', { name: 'Avatar', exact: true })).toBeVisible();
});
