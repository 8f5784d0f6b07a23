// Functions that all commands share. They prepare a fresh machine, and repeat nothing that is already done.
import { execFileSync, spawn } from 'node:child_process';
import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readdirSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { dirname, join, resolve } from 'node:path';
import { fileURLToPath } from 'node:url';

export const root = dirname(dirname(fileURLToPath(import.meta.url)));
export const out = process.env.ORVANE_OUT ?? join(root, 'dist');

export const fail = (line) => {
  console.error(line);
  process.exit(1);
};

/**
 * Calls `end` when the command is to stop, by a signal or because npm has ended: a signal to npm reaches its shell,
 * not this program.
 */
export const onStop = (end) => {
  for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP']) process.on(signal, end);
  const { ppid } = process;
  if (process.env.npm_lifecycle_event) setInterval(() => process.ppid !== ppid && end(), 1000).unref();
};

const running = new Set();
/** Runs a program of this project to its end. Completes with its exit code and output. */
export const run = (command, args, { env = {}, cwd = root } = {}) =>
  new Promise((resolve) => {
    const child = spawn(command, args, {
      cwd,
      env: { ...process.env, ...env },
      stdio: ['ignore', 'pipe', 'pipe'],
    });
    running.add(child);
    let text = '';
    for (const stream of [child.stdout, child.stderr])
      stream.setEncoding('utf8').on('data', (part) => {
        text += part;
      });
    child.on('error', (error) => resolve({ code: 1, text: `${command}: ${error.message}` }));
    child.on('close', (code) => {
      running.delete(child);
      resolve({ code: code ?? 1, text });
    });
  });

/**
 * Ends every program that was started here, and all that these have started: browsers and servers run in process
 * groups of their own.
 */
export const stopAll = () => {
  const pairs = execFileSync('ps', ['-A', '-o', 'pid=,ppid='], { encoding: 'utf8' })
    .split('\n')
    .map((line) => line.trim().split(/\s+/).map(Number));
  const found = new Set([...running].map(({ pid }) => pid));
  // The loop also visits the entries that are added to the set while it runs.
  for (const parent of found) for (const [pid, ppid] of pairs) if (ppid === parent) found.add(pid);
  for (const pid of found)
    try {
      process.kill(pid, 'SIGTERM');
    } catch {
      // The program has ended by itself.
    }
};

const bin = (name) => join(root, 'node_modules/.bin', name);
export const expo = (args, options) =>
  run(bin('expo'), args, { ...options, env: { CI: '1', EXPO_NO_TELEMETRY: '1', ...options?.env } });
export const tool = (name, args, options) => run(bin(name), args, options);

export const checkNode = () => {
  const wanted = [20, 19];
  const [major, minor] = process.versions.node.split('.').map(Number);
  if (major < wanted[0] || (major === wanted[0] && minor < wanted[1]))
    fail(`Orvane needs Node ${wanted.join('.')} or newer; this is ${process.versions.node}.`);
};

const hashOf = (paths, extra = '') => {
  const hash = createHash('sha256').update(extra);
  const add = (path) => {
    if (!existsSync(path)) return;
    if (statSync(path).isDirectory()) for (const name of readdirSync(path).sort()) add(join(path, name));
    else if (!/\.test\.tsx?$/.test(path)) hash.update(path.slice(root.length)).update(readFileSync(path));
  };
  for (const path of paths) add(resolve(root, path));
  return hash.digest('hex');
};

const same = (file, value) => existsSync(file) && readFileSync(file, 'utf8') === value;
const mark = (file, value) => {
  mkdirSync(dirname(file), { recursive: true });
  writeFileSync(file, value);
};

/** Whether the installed packages are those of the lockfile. Packages for other machines may be missing. */
const isInstalled = () => {
  const packagesOf = (file) => JSON.parse(readFileSync(join(root, file), 'utf8')).packages;
  try {
    const installed = packagesOf('node_modules/.package-lock.json');
    return Object.entries(packagesOf('package-lock.json')).every(
      ([path, { version, optional }]) =>
        path === '' || (installed[path] ? installed[path].version === version : optional),
    );
  } catch {
    return false;
  }
};

export const install = async () => {
  if (isInstalled()) return;
  console.log('Installing packages (about a minute, once)...');
  const { code, text } = await run('npm', ['ci', '--no-audit', '--no-fund', '--loglevel=error']);
  if (code !== 0) fail(`${text.trim()}\nThe packages could not be installed: see above.`);
};

/** The files and folders that the app is built from, except its packages. */
export const appSources = [
  'app.config.ts',
  'babel.config.js',
  'metro.config.js',
  'package.json',
  'tsconfig.json',
  'index.ts',
  'modules',
  'src',
];

/** Builds the app for the browser, if one of its sources has changed. Completes with the folder. */
export const buildWeb = async () => {
  const folder = join(out, 'web');
  const settings = Object.entries(process.env)
    .filter(([name]) => name.startsWith('EXPO_PUBLIC_'))
    .sort();
  const wanted = hashOf([...appSources, 'package-lock.json', 'scripts/setup.mjs'], JSON.stringify(settings));
  const built = join(out, 'web.built');
  if (same(built, wanted) && existsSync(join(folder, 'index.html'))) return { folder, code: 0, text: '' };
  rmSync(built, { force: true });
  // The source maps also tell the tests what each script holds.
  const result = await expo(['export', '-p', 'web', '--source-maps', '--output-dir', folder]);
  if (result.code === 0) mark(built, wanted);
  return { folder, ...result };
};

/**
 * Makes the native project again if its settings have changed. Expo would keep the old one, even for another kind of
 * build with other permissions.
 */
export const makeNativeProject = async (platform) => {
  const settings = await expo(['config', '--json', '--type', 'prebuild']);
  if (settings.code !== 0) fail(`${settings.text.trim()}\nThe app's settings could not be read: see above.`);
  const { GOOGLE_SERVICES_FILE } = process.env;
  const sources = ['app.config.ts', 'package.json', 'package-lock.json', 'src/assets/app', GOOGLE_SERVICES_FILE];
  const wanted = hashOf(sources.filter(Boolean), settings.text);
  const made = join(root, platform, 'made-for'); // inside, so that it disappears with the project
  if (same(made, wanted)) return;
  console.log('Making the native project...');
  const { code, text } = await expo(['prebuild', '--clean', '--no-install', '--platform', platform]);
  if (code !== 0) fail(`${text.trim()}\nThe native project could not be made: see above.`);
  mark(made, wanted);
};
