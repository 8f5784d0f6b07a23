// npm test: runs all the checks of CI. Each one is independent; the last line adds up their results.
import { mkdirSync, readdirSync, readFileSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import { checkKotlin, whyNoKotlin } from './kotlin.mjs';
import {
  appSources,
  buildWeb,
  checkNode,
  expo,
  fail,
  install,
  onStop,
  out,
  root,
  run,
  stopAll,
  tool,
} from './setup.mjs';

checkNode();
onStop(() => {
  stopAll();
  process.exit(1);
});
await install();

const logs = join(out, 'logs');
rmSync(logs, { recursive: true, force: true });
mkdirSync(logs, { recursive: true });

const total = { passed: 0, failed: 0 };
const one = ({ code }) => (code === 0 ? { passed: 1, failed: 0 } : { passed: 0, failed: 1 });
/** Runs a check, adds up its results and shows its output if it fails. `count` reads the number of its tests. */
const check = async (name, work, count = one) => {
  const began = Date.now();
  console.log(`begun  ${name}`);
  const result = await work();
  const { passed, failed } = count(result);
  total.passed += passed;
  // A test runner that stopped early counts as a failure, even if all the tests that it reached have passed.
  const broken = result.code !== 0 && failed === 0 ? 1 : 0;
  total.failed += failed + broken;
  const seconds = Math.round((Date.now() - began) / 1000);
  console.log(
    `${result.code === 0 ? 'ok    ' : 'FAILED'} ${name}: ${passed} passed, ${failed + broken} failed (${seconds} s)`,
  );
  if (result.code !== 0) console.log(`${result.text.trim().slice(-20000)}\n`);
  return result.code === 0;
};

const readJson = (file) => {
  try {
    return JSON.parse(readFileSync(file, 'utf8'));
  } catch {
    return {};
  }
};
const checkJest = (name, args) => {
  const report = join(logs, `${name}.json`);
  return check(
    name,
    () => tool('jest', ['--ci', '--json', `--outputFile=${report}`, '--maxWorkers=4', ...args]),
    () => {
      const { numPassedTests: passed = 0, numFailedTests: failed = 0 } = readJson(report);
      return { passed, failed };
    },
  );
};
const countPlaywright = () => {
  const { expected = 0, flaky = 0, unexpected = 0 } = readJson(join(logs, 'e2e.json')).stats ?? {};
  return { passed: expected + flaky, failed: unexpected };
};
const countNode = ({ text }) => ({
  passed: Number(text.match(/^# pass (\d+)/m)?.[1] ?? 0),
  failed: Number(text.match(/^# fail (\d+)/m)?.[1] ?? 0),
});

const nativeProjects = async () => {
  // Generated in a copy of the sources. The result is not kept, and a developer's own native projects stay as they
  // are.
  const copy = join(out, 'prebuild');
  rmSync(copy, { recursive: true, force: true });
  mkdirSync(copy, { recursive: true });
  const copied = await run('cp', ['-R', ...appSources, copy]);
  if (copied.code !== 0) return copied;
  const linked = await run('ln', ['-s', join(root, 'node_modules'), join(copy, 'node_modules')]);
  if (linked.code !== 0) return linked;
  return run(process.execPath, [join(root, 'node_modules/expo/bin/cli'), 'prebuild', '--no-install', '--clean'], {
    cwd: copy,
    env: { CI: '1', EXPO_NO_TELEMETRY: '1' },
  });
};

const kotlin = async () => {
  const reason = await whyNoKotlin();
  if (reason) console.log(`left out: Kotlin of the app's own modules, as ${reason}`);
  else await check("Kotlin of the app's own modules", checkKotlin);
};

await Promise.all([
  kotlin(),
  check('types', () => tool('tsc', ['--noEmit'])),
  check('lint', () => tool('biome', ['check', '--error-on-warnings'])),
  check('unused code', () => tool('knip', ['--no-progress'])),
]);

const endToEnd = async () => {
  const bundled = await check('bundle for the browser', buildWeb);
  if (bundled)
    await check(
      'end to end',
      () =>
        tool('playwright', ['test'], {
          env: { PLAYWRIGHT_JSON_OUTPUT_NAME: join(logs, 'e2e.json'), WEB_ROOT: join(out, 'web') },
        }),
      countPlaywright,
    );
};
const devices = async () => {
  for (const platform of ['android', 'ios'])
    await check(`bundle for ${platform}`, () =>
      expo(['export', '-p', platform, '--no-bytecode', '--no-minify', '--output-dir', join(out, platform)]),
    );
  await check('native projects', nativeProjects);
};
const units = async () => {
  const tests = readdirSync(join(root, 'server'), { recursive: true }).filter((file) => file.endsWith('.test.ts'));
  await check(
    'server',
    () =>
      run(process.execPath, [
        '--import',
        'tsx',
        '--test',
        '--test-reporter=tap',
        ...tests.map((file) => `server/${file}`),
      ]),
    countNode,
  );
  await checkJest('unit tests', []);
};
// Not together with the bundles for phones: these use every core, and tests that wait for something would take too
// long.
await Promise.all([endToEnd(), units()]);
await checkJest('phones', ['--config=jest.phone.config.js', '--forceExit']); // the app's sagas never end
await checkJest('ledger', ['--config=jest.ledger.config.js', '--forceExit', '--silent']);
await devices();

console.log(`\n${total.passed} passed, ${total.failed} failed`);
if (total.passed === 0) fail('No test ran.');
process.exitCode = total.failed === 0 ? 0 : 1;
