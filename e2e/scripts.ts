import { readdirSync, readFileSync, statSync } from 'node:fs';
import { join } from 'node:path';

const FOLDER = '_expo/static/js/web';

/** The scripts of a build for the browser: those that `index.html` names, and those that are fetched later. */
export const scriptsOf = (webRoot: string) => {
  const page = readFileSync(join(webRoot, 'index.html'), 'utf8');
  const names = readdirSync(join(webRoot, FOLDER)).filter((name) => name.endsWith('.js'));
  const those = (isNamed: boolean) =>
    names.filter((name) => page.includes(name) === isNamed).map((name) => join(webRoot, FOLDER, name));
  return { first: those(true), later: those(false) };
};

export const sizeOf = (scripts: string[]) => scripts.reduce((sum, script) => sum + statSync(script).size, 0);

const loginRegister = readFileSync(join(__dirname, '../src/navigation/loginScreens.ts'), 'utf8');
const isMainScreen = (file: string) => {
  const screen = file.match(/\/src\/(features\/\w+\/screens\/.+?)(\.web)?\.tsx?$/)?.[1];
  return screen ? !loginRegister.includes(`/${screen}'`) : file.endsWith('/src/navigation/screens.tsx');
};

/** The files in these scripts that are not needed at the start, by the names in their source maps. */
export const findLateFiles = (scripts: string[]) => {
  const files = scripts.flatMap((script): string[] => JSON.parse(readFileSync(`${script}.map`, 'utf8')).sources);
  return {
    // Except the map's token, which is set at the start, in a browser by an empty function.
    map: files.filter((file) =>
      /\/node_modules\/(maplibre-gl|@rnmapbox)\/|\/src\/platform\/map\/(?!types|token)/.test(file),
    ),
    graphql: files.filter((file) => /\/node_modules\/(@apollo|graphql|graphql-tag|rxjs)\//.test(file)),
    screens: files.filter(isMainScreen),
  };
};
