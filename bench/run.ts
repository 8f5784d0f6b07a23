// npm run bench: each measured road beside its floor, which no program can go below.
import { mkdirSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { type Browser, chromium } from '@playwright/test';
import { build } from 'esbuild';
import unpackBrowser, { packagedBrowser } from '../e2e/browser';
import '../playwright.config'; // says where the browser is unpacked
import { buildWeb, expo, root } from '../scripts/setup.mjs';
import type { measureFiles } from './store';

const MISSIONS = 1000;
const STARTS = 7;

const bundleStore = async () => {
  const { outputFiles } = await build({
    absWorkingDir: root,
    entryPoints: ['bench/store.ts'],
    bundle: true,
    write: false,
    globalName: 'bench',
    resolveExtensions: ['.web.tsx', '.web.ts', '.web.js', '.tsx', '.ts', '.js', '.json'],
    alias: { 'react-native': 'react-native-web' },
    define: { 'process.env': '{}', 'process.env.NODE_ENV': '"production"', __DEV__: 'false', global: 'globalThis' },
    loader: { '.js': 'jsx', '.ttf': 'empty', '.png': 'empty' },
    logLevel: 'error',
  });
  return outputFiles[0]?.text as string;
};

/** Each measure has a page of its own, where nothing is remembered from another. */
const runInPage = async <T>(browser: Browser, bundle: string, call: string): Promise<T> => {
  const page = await browser.newPage();
  await page.route('**/*', (route) => route.fulfill({ contentType: 'text/html', body: '<!doctype html>' }));
  await page.goto('http://localhost/');
  await page.addScriptTag({ content: bundle });
  const result: T = await page.evaluate(`bench.${call}`);
  await page.close();
  return result;
};

/** An app of the same framework that shows one word. It lies in the checkout, where it finds the packages. */
const buildEmptyApp = async () => {
  const folder = join(root, 'dist/bench/empty');
  rmSync(folder, { recursive: true, force: true });
  mkdirSync(folder, { recursive: true });
  const files = {
    'package.json': '{ "name": "empty", "version": "1.0.0", "main": "index.js" }',
    'app.json': '{ "expo": { "name": "empty", "slug": "empty", "platforms": ["web"] } }',
    'babel.config.js': "module.exports = { presets: ['babel-preset-expo'] };",
    'metro.config.js': `const config = require('expo/metro-config').getDefaultConfig(__dirname);
module.exports = { ...config, watchFolders: [${JSON.stringify(join(root, 'node_modules'))}] };`,
    'index.js': `import { registerRootComponent } from 'expo';
import { Text } from 'react-native';
registerRootComponent(() => <Text>Hello</Text>);`,
  };
  for (const [name, text] of Object.entries(files)) writeFileSync(join(folder, name), text);
  const result = await expo(['export', '-p', 'web', '--output-dir', join(folder, 'web')], { cwd: folder });
  return { folder: join(folder, 'web'), ...result };
};

/** Milliseconds from the call of the page until it shows a text, the median of several starts on a fresh device. */
const measureStart = async (browser: Browser, { folder, code, text }: Awaited<ReturnType<typeof buildWeb>>) => {
  if (code !== 0) throw new Error(text);
  const times: number[] = [];
  for (let i = 0; i < STARTS; i++) {
    const context = await browser.newContext();
    await context.route('**/*', (route) => {
      const { pathname } = new URL(route.request().url());
      const file = pathname === '/' ? 'index.html' : decodeURIComponent(pathname);
      return route.fulfill(/\.\w+$/.test(file) ? { path: join(folder, file) } : { status: 204 }); // no server behind it
    });
    const page = await context.newPage();
    await page.goto('http://localhost/', { waitUntil: 'commit' });
    const shown = await page.waitForFunction(() => document.getElementById('root')?.textContent && performance.now());
    times.push(Number(await shown.jsonValue()));
    await context.close();
  }
  return times.sort((a, b) => a - b)[STARTS >> 1] as number;
};

const report = (road: string, time: number, floor: number, what: string) =>
  console.log(
    `${road.padEnd(44)}${time.toFixed(2).padStart(9)} ms ${(time / floor).toFixed(2).padStart(7)} x ${what} (${floor.toFixed(2)} ms)`,
  );

const main = async () => {
  const apps = [await buildWeb(), await buildEmptyApp()] as const;
  await unpackBrowser();
  const browser = await chromium.launch(await packagedBrowser());
  try {
    const bundle = await bundleStore();
    const files = await runInPage<Awaited<ReturnType<typeof measureFiles>>>(
      browser,
      bundle,
      `measureFiles(${MISSIONS})`,
    );
    const many = await runInPage<number>(browser, bundle, `measureAction(${MISSIONS})`);
    const few = await runInPage<number>(browser, bundle, 'measureAction(10)');
    report(`load ${MISSIONS} missions (${files.megabytes.toFixed(1)} MB)`, files.load, files.loadFloor, 'JSON.parse');
    report(`one action with ${MISSIONS} missions`, many, few, 'the same with 10');
    report('the write that follows', files.write, files.writeFloor, 'JSON.stringify of the slice');
    const [app, empty] = [await measureStart(browser, apps[0]), await measureStart(browser, apps[1])];
    report('start up to the first screen', app, empty, 'an empty app');
  } finally {
    await browser.close();
  }
};

main().catch((failure) => {
  console.error(failure);
  process.exitCode = 1;
});
