import type { Release } from '../types';

const release = (version: string, flavour: string, changes: string, minimumSdk: number | null = null): Release => ({
  version,
  flavour,
  minimumSdk,
  changes,
  download: `/releases/orvane-${flavour}-${version}.apk`,
});

const news = `## What is new

- Missions open faster on devices that hold many of them
- The site check remembers your last answers
- Fixed: a flight ended without a connection kept its timer running`;

/** `download` is a path on this server. */
export const releases: Release[] = [
  release('99.0.0', 'dev', news),
  release('99.0.0', 'prod', news),
  release('99.0.0', 'slp', news),
  release('99.1.0', 'dev', `${news}\n- Needs a newer version of the device's system`, 99),
  release('0.0.1', 'dev', '- The first version'),
];
