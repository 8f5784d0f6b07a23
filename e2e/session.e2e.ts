import type { Page } from '@playwright/test';
import { activateMission } from '@/features/missions/actions/run';
import { expect, mission, openMissions, press, restart, signIn, test, work } from './test';

const LOGOUT = '/sso/protocol/openid-connect/logout';
const MISSIONS = '/mobileapi/user/missions';

const endSession = { revokeAccess: true, revokeRefresh: true };

/** Holds back the next request for this path until `release` is called. */
const holdBack = async (page: Page, path: string) => {
  let release = () => {};
  const released = new Promise<void>((resolve) => {
    release = resolve;
  });
  const asked = page.waitForRequest(`**${path}`);
  await page.route(`**${path}`, (route) => released.then(() => route.continue()).catch(() => {}), { times: 1 });
  return { asked, release };
};

test('the first start leads to the missions, the next one to where the user was', async ({ page }) => {
  await page.goto('/');
  await press(page, 'Continue');
  await signIn(page);
  await press(page, 'GOT IT');
  await expect(mission(page, 'Dam survey')).toBeVisible();

  await press(page, 'Menu', 'Settings');
  await expect(page.getByText("What's New")).toBeVisible();
  const again = await restart(page);
  await expect(again.getByText("What's New")).toBeVisible();
  await press(again, 'OK');
  await expect(mission(again, 'Dam survey')).toBeVisible();
});

test('a refused access token is renewed once, and the request sent once more', async ({ page, server }) => {
  await openMissions(page, server);
  await server.control('PATCH', 'missions/1001', { set: { name: 'Weir survey' } });
  await server.control('POST', 'rules', { path: MISSIONS, times: 1, status: 401 });
  const again = await restart(page);
  await expect(mission(again, 'Weir survey')).toBeVisible();
  expect(await server.requests(/(missions|token) \d+$/)).toEqual([
    'POST /sso/protocol/openid-connect/token 200',
    `GET ${MISSIONS} 200`,
    `GET ${MISSIONS} 401`,
    'POST /sso/protocol/openid-connect/token 200',
    `GET ${MISSIONS} 200`,
  ]);
});

test('a user who verifies an ended session continues on the same screen', async ({ page, server }) => {
  await openMissions(page, server);
  await press(page, 'Menu', 'My Profile');
  await server.control('POST', 'session', endSession);
  await press(page, 'My Authorities');
  await expect(page.getByText('Current user name: Ann Lee')).toBeVisible();
  await signIn(page, 'Verify');
  await expect(page.getByText('Remote pilot licence')).toBeVisible();
  // The app repeats what the server may have refused in the meantime.
  await expect.poll(() => server.requests(/^GET \S+\/missions 200$/)).toHaveLength(2);
});

test('another person who signs in on a phone with unsent work is asked first', async ({ page, context, server }) => {
  await openMissions(page, server);
  await context.setOffline(true);
  await work(page, activateMission(1001, true));
  await server.control('POST', 'session', endSession);
  await context.setOffline(false);

  await signIn(page, 'Verify', 'ben');
  await expect(page.getByRole('alertdialog', { name: 'You logged in as a different person' })).toBeVisible();
  await press(page, 'Continue');
  await expect(page.getByRole('alertdialog', { name: 'You have 1 unsynced mission' })).toBeVisible();
  await press(page, 'Cancel');
  expect(await server.requests(/^PUT .* 200$/)).toEqual([]);

  await signIn(page, 'Login');
  await expect(mission(page, 'Caution, you are still flying a mission!')).toBeVisible();
  await expect.poll(() => server.requests(/flying 200$/)).toHaveLength(1);
});

test('a logout succeeds although the sign-on server hangs, and removes all missions', async ({ page, server }) => {
  await openMissions(page, server);
  await server.control('POST', 'rules', { path: LOGOUT, delayMs: 600000 });
  await press(page, 'Menu', 'Logout');

  const list = await holdBack(page, MISSIONS);
  await signIn(page);
  await expect(page.getByText('Missions Syncing...')).toBeVisible();
  await expect(mission(page, 'Dam survey')).toHaveCount(0);
  list.release();
  await expect(mission(page, 'Dam survey')).toBeVisible();
});

test('an upload that is refused after another person has signed in is not sent again in their name', async ({
  page,
  context,
  server,
}) => {
  await openMissions(page, server);
  await context.setOffline(true);
  await work(page, activateMission(1001, true));
  const upload = await holdBack(page, `${MISSIONS}/1001/flying`);
  await context.setOffline(false);
  await upload.asked;
  await server.control('POST', 'session', endSession);
  await page.evaluate(() => window.device.app.dispatch({ type: 'nav_to_interaction_view' }));
  await signIn(page, 'Verify', 'ben');
  await press(page, 'Continue', 'Yes');
  await expect.poll(() => server.requests(/^GET \S+\/missions 200$/)).toHaveLength(2);

  upload.release();
  await expect
    .poll(() => page.evaluate(() => JSON.stringify(window.device.crashReports)))
    .toContain('Signed out while');
  expect(await server.requests(/flying/)).toEqual([`PUT ${MISSIONS}/1001/flying 401`]);
  await expect(page.getByText('Verify Account')).toHaveCount(0);
});

test('a logout during the verification cannot be undone without a password', async ({ page, server }) => {
  await openMissions(page, server);
  await press(page, 'Menu', 'My Profile');
  await server.control('POST', 'session', endSession);
  await press(page, 'My Authorities');
  await server.control('POST', 'rules', { path: '/graphql', operation: 'findCurrentUser', times: 1, status: 500 });
  const user = await holdBack(page, '/graphql');
  await signIn(page, 'Verify');
  await user.asked;
  await page.evaluate(() => window.device.back());
  user.release();
  await expect.poll(() => server.requests(/findCurrentUser 500/)).toHaveLength(1);
  await press(page, 'Yes');

  // Two logouts: of the session that had ended, and of the new one.
  await expect.poll(() => server.requests(/logout 30\d$/)).toHaveLength(2);
  const asked = await server.requests(/findCurrentUser/);
  await press(page, 'Try Again');
  await signIn(page);
  await expect(mission(page, 'Dam survey')).toBeVisible();
  expect((await server.requests(/findCurrentUser|auth 200/)).slice(asked.length + 2)[0]).toMatch(/auth 200$/);
});
