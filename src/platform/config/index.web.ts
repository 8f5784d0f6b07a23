import { remembered } from '../browserMemory';
import { offerToTests } from '../testDevice';
import { builtIn, isTestBuild } from './settings';
import type { Config } from './types';

const { origin } = window.location;
const changes = remembered<Partial<Config>>('config', {});

/** One bundle serves any address: the server is where the page came from. */
export const config = {
  ...builtIn,
  BASE_URL: origin,
  SSO_ISSUER: `${origin}/sso`,
  REACHABILITY_URL: `${origin}/reachable`,
  MAP_BASE_URL: `${origin}/map`,
  ...(isTestBuild ? changes.get() : {}),
} satisfies Config;

offerToTests('config', { set: changes.set });
