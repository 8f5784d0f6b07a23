import { remembered } from '../browserMemory';
import { offerToTests } from '../testDevice';
import { isTestBuild, settingsFor } from './settings';
import type { Config } from './types';

const { origin } = window.location;
const changes = remembered<Partial<Config>>('config', {});

/** One bundle serves any address: the server is where the page came from. */
export const config = {
  ...settingsFor(origin),
  SSO_ISSUER: `${origin}/sso`,
  ...(isTestBuild ? changes.get() : {}),
} satisfies Config;

offerToTests('config', { set: changes.set });
