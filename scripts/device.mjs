// npm run android, npm run ios: starts the app on a device or an emulator, for the demo server unless another one is
// named.
// Arguments after `--` go to Expo: npm run ios -- --device
import { spawn } from 'node:child_process';
import { existsSync } from 'node:fs';
import { homedir } from 'node:os';
import { join } from 'node:path';
import { setTimeout as sleep } from 'node:timers/promises';
import { checkNode, fail, install, makeNativeProject, root, run } from './setup.mjs';

const [platform, ...forExpo] = process.argv.slice(2);
const { EXPO_PUBLIC_BASE_URL: given, EXPO_PUBLIC_BUILD_ENVIRONMENT: build, PORT = '4000' } = process.env;

checkNode();
if (!given && ['prod', 'slp', 'sld'].includes(build))
  fail(`A "${build}" build needs the platform's address: set EXPO_PUBLIC_BASE_URL.`);
const address = given || `http://localhost:${PORT}`;
if (!URL.canParse(address) || !/^https?:\/\//.test(address))
  fail(`"${address}" is no address of a server: look at ${given ? 'EXPO_PUBLIC_BASE_URL' : 'PORT'}.`);
await install();
await makeNativeProject(platform);

const findAdb = () =>
  [process.env.ANDROID_HOME, join(homedir(), 'Library/Android/sdk'), join(homedir(), 'Android/Sdk')]
    .map((sdk) => sdk && join(sdk, 'platform-tools/adb'))
    .find((file) => file && existsSync(file)) ?? 'adb';

/**
 * Makes "localhost" on each device mean this machine. It goes on doing so, because Expo may first have to start an
 * emulator.
 */
const leadPortsHere = async (ports) => {
  const adb = findAdb();
  while (true) {
    const { code, text } = await run(adb, ['devices']);
    if (code !== 0) return console.error(`The device will not reach ${address}, since adb fails: ${text.trim()}`);
    for (const [, serial] of text.matchAll(/^(.+)\tdevice\b/gm)) {
      const led = await run(adb, ['-s', serial, 'reverse', '--list']);
      for (const port of ports.map((number) => `tcp:${number}`))
        if (!led.text.includes(`${port} ${port}`)) await run(adb, ['-s', serial, 'reverse', port, port]);
    }
    await sleep(2000);
  }
};

console.log(`The app will talk to ${address}${given ? '' : ': `npm start` runs that server'}.`);
const expo = spawn(process.execPath, [join(root, 'node_modules/expo/bin/cli'), `run:${platform}`, ...forExpo], {
  cwd: root,
  env: { ...process.env, EXPO_PUBLIC_BASE_URL: address.replace(/\/+$/, '') },
  stdio: 'inherit',
});
expo.on('exit', (code) => process.exit(code ?? 1));
for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP']) process.on(signal, () => expo.kill(signal));

const { hostname, port } = new URL(address);
// The demo's second server uses the next port.
if (platform === 'android' && hostname === 'localhost' && port) leadPortsHere([Number(port), Number(port) + 1]);
