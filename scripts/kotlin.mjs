// Type-checks the app's own Kotlin without Android's tools. Expo's part is available as source. For the classes of
// Android there are stand-ins in `scripts/android/`, which hold only what `modules/` uses and declare it as Android
// does.
import { existsSync, readdirSync } from 'node:fs';
import { delimiter, join } from 'node:path';
import { out, root, run } from './setup.mjs';

const VERSION = '2.4.20';
// Not among the project's packages: the compiler is large, and only this check needs it.
const home = join(out, `kotlin-${VERSION}`);

const installCompiler = () => {
  // npm writes this file last, so the installation is complete if it exists.
  if (existsSync(join(home, 'node_modules/.package-lock.json'))) return { code: 0, text: '' };
  const options = ['--no-audit', '--no-fund', '--loglevel=error', '--prefix', home];
  return run('npm', ['install', ...options, `kotlin-compiler@${VERSION}`]);
};

const kotlinIn = (folder) =>
  readdirSync(join(root, folder), { recursive: true })
    .filter((file) => file.endsWith('.kt'))
    .map((file) => join(folder, file));

/** The reason why this machine cannot check Kotlin; undefined if it can. */
export const whyNoKotlin = async () => {
  if ((await run('java', ['-version'])).code !== 0) return 'there is no Java on this machine';
  const { code, text } = await installCompiler();
  return code === 0 ? undefined : `the compiler could not be installed\n${text.trim()}`;
};

export const checkKotlin = async () => {
  const library = (name) => join(home, 'node_modules/kotlin-compiler/lib', name);
  const expo = 'node_modules/expo-modules-core/android/src';
  const { text } = await run('java', [
    ...['-Xmx2g', '-XX:TieredStopAtLevel=1', '-XX:+UseSerialGC'], // for a short run: half a minute instead of two
    ...['-cp', library('*'), 'org.jetbrains.kotlin.cli.jvm.K2JVMCompiler', '-no-stdlib'],
    ...['-cp', ['kotlin-stdlib.jar', 'kotlinx-coroutines-core-jvm.jar'].map(library).join(delimiter)],
    ...['-d', join(out, 'kotlin-classes')],
    ...['modules', `${expo}/main/java`, `${expo}/withoutCompose`, `${expo}/jsi`].flatMap(kotlinIn),
    ...['scripts/android', `${expo}/main/java`], // sources in Java
  ]);
  // Expo's own sources cause errors, because most of Android is missing. Without these the compiler has not run.
  if (!/^node_modules\S+ error: /m.test(text)) return { code: 1, text: `The compiler did not run.\n${text}` };
  const errors = text.match(/^modules\S+ error: .*(\n.*){2}/gm) ?? [];
  if (errors.length === 0) return { code: 0, text: '' };
  return { code: 1, text: `${errors.join('\n')}\nWhat Android has but scripts/android/ lacks belongs there.` };
};
