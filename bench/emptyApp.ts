import { mkdirSync, rmSync, symlinkSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { expo, out, root } from '../scripts/setup.mjs';

/** Builds an app of the same framework that shows one word. No start can be faster than its start. */
export const buildEmptyApp = async () => {
  const folder = join(out, 'bench/empty');
  const packages = join(root, 'node_modules');
  rmSync(folder, { recursive: true, force: true });
  mkdirSync(folder, { recursive: true });
  symlinkSync(packages, join(folder, 'node_modules'));
  const files = {
    'package.json': '{ "name": "empty", "version": "1.0.0", "main": "index.js" }',
    'app.json': '{ "expo": { "name": "empty", "slug": "empty", "platforms": ["web"] } }',
    'babel.config.js': "module.exports = { presets: ['babel-preset-expo'] };",
    'metro.config.js': `const config = require('expo/metro-config').getDefaultConfig(__dirname);
module.exports = { ...config, watchFolders: [${JSON.stringify(packages)}] };`,
    'index.js': `import { registerRootComponent } from 'expo';
import { Text } from 'react-native';
registerRootComponent(() => <Text>Hello</Text>);`,
  };
  for (const [name, text] of Object.entries(files)) writeFileSync(join(folder, name), text);
  const result = await expo(['export', '-p', 'web', '--output-dir', join(folder, 'web')], { cwd: folder });
  return { folder: join(folder, 'web'), ...result };
};
