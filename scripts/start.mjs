// npm start: runs the local platform server with its demo data, and the app in the browser.
// npm start -- --fresh begins with the original demo data; npm run dev adds live reload.
import { spawn } from 'node:child_process';
import { mkdirSync } from 'node:fs';
import { createServer } from 'node:net';
import { join } from 'node:path';
import { buildWeb, checkNode, fail, install, onStop, out, root, stopAll } from './setup.mjs';

const live = process.argv.includes('--live');
const port = Number(process.env.PORT ?? 4000);
const url = `http://localhost:${port}`;

const isFree = (number) =>
  new Promise((resolve) => {
    const probe = createServer();
    probe.once('error', () => resolve(false));
    probe.listen(number, '127.0.0.1', () => probe.close(() => resolve(true)));
  });

checkNode();
if (!Number.isInteger(port) || port < 1 || port > 65533)
  fail(`PORT must be a number from 1 to 65533, not "${process.env.PORT}".`);
for (const number of live ? [port, port + 1, port + 2] : [port, port + 1])
  if (!(await isFree(number)))
    fail(`Port ${number} is taken: end what uses it, or choose another with PORT=5000 npm start.`);

const children = [];
let ending = false;
const end = (code) => {
  if (ending) return;
  ending = true;
  process.exitCode = code;
  for (const child of children) child.kill('SIGTERM');
  if (children.length > 0) return;
  stopAll(); // ends what prepares the packages or the app
  process.exit();
};
onStop(() => end(0));
await install();

let folder = '';
if (!live) {
  console.log('Preparing the app...');
  const built = await buildWeb();
  if (built.code !== 0) fail(`${built.text.trim()}\nThe app could not be bundled: see above.`);
  folder = built.folder;
}

mkdirSync(out, { recursive: true });
const start = (args, env) => {
  const child = spawn(process.execPath, args, { cwd: root, env: { ...process.env, ...env }, stdio: 'inherit' });
  child.on('exit', (code) => end(ending ? (process.exitCode ?? 0) : (code ?? 1)));
  children.push(child);
};

start(['--import', 'tsx', 'server/main.ts', ...(process.argv.includes('--fresh') ? ['--fresh'] : [])], {
  PORT: String(port),
  WEB_ROOT: folder,
  STATE_FILE: join(out, 'server-state.json'),
});
if (live)
  start([join(root, 'node_modules/expo/bin/cli'), 'start', '--web', '--port', String(port + 2)], {
    EXPO_PUBLIC_BASE_URL: url,
    BROWSER: 'none', // Expo ends when it finds no browser to open
  });

const app = live ? `http://localhost:${port + 2}` : url;
const answers = async (address) => (await fetch(address).catch(() => null))?.status === 200;
for (const address of [`${url}/publicapi/status`, app])
  while (!ending && !(await answers(address))) await new Promise((resolve) => setTimeout(resolve, 100));
if (!ending) console.log(`\nOrvane:  ${app}\nSign in: ann@example.test, password ann\n\nCtrl+C ends everything.`);
