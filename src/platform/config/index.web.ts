import { remembered } from '../browserMemory';
import { offerToTests } from '../testDevice';
import { isTestBuild, settingsFor } from './settings';
import type { Config } from './types';

const { origin } = window.location;
const changes = remembered<Partial<Config>>('config', {});

/** One build works at any address: the server is where the page came from, unless the build names another one. */
export const config = {
  ...settingsFor(process.env.EXPO_PUBLIC_BASE_URL ?? origin),
  ...(isTestBuild ? changes.get() : {}),
} satisfies Config;

offerToTests('config', { set: changes.set });
