const { setTimeout: sleep } = require('node:timers/promises');
const { send } = require('../http');
const { done, emit, emitter, fakeExpoModules, fakeNativeModules, isAndroid, nothing, phone } = require('../native');

/** The account with which the browser signs in. */
phone.person = { username: 'ann@example.test', password: 'ann' };
/** The addresses that the browser has loaded. */
phone.pagesVisited = [];
/** The other addresses that the app has handed to the system. */
phone.links = [];

/** Plays the system browser. Returns the address that leads back to the app. */
const browse = async (url) => {
  await sleep(300); // to start and load
  const page = await send('GET', url);
  phone.pagesVisited.push(url);
  if (page.headers.location) return page.headers.location;
  await sleep(500); // to type
  const form = [['content-type', 'application/x-www-form-urlencoded']];
  return (await send('POST', url, form, new URLSearchParams(phone.person).toString())).headers.location;
};

/** Android leaves the app for the browser and comes back through the app's scheme. */
const leaveFor = async (url) => {
  phone.setAppState('background');
  const back = await browse(url);
  emit('url', { url: back });
  phone.setAppState('active');
};

fakeExpoModules({
  ExpoWebBrowser: {
    openBrowserAsync: (url) => {
      leaveFor(url);
      return { type: 'opened' };
    },
    openAuthSessionAsync: async (url) => {
      phone.setAppState('inactive'); // iOS asks whether the app may use the site
      await sleep(50);
      phone.setAppState('active');
      return { type: 'success', url: await browse(url) };
    },
    dismissAuthSession: nothing,
  },
});

fakeNativeModules({
  [isAndroid ? 'IntentAndroid' : 'LinkingManager']: {
    ...emitter,
    getInitialURL: async () => null,
    // Completes at once, not when the user returns. Only the demo server's pages are really visited.
    openURL: async (url) => void (url.startsWith('http://') ? leaveFor(url) : phone.links.push(url)),
  },
  CookieManager: { clearAllStores: done },
});
