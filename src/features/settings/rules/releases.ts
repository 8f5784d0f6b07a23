import type { OrvaneRelease } from '../types';

/** The numbers in a version, for example 2, 0 and 3 for "2.0-beta.3". */
const partsOf = (version: string): number[] =>
  version
    .replace(/[^\d.]/g, '')
    .split('.')
    .map(Number);

/** Whether `candidate` is newer than `current`. Numbers that only `current` has are ignored. */
export const appHasNewerVersion = (current: string, candidate: string): boolean => {
  const held = partsOf(current);
  const differing = partsOf(candidate)
    .map((part, i) => part - (held[i] ?? 0))
    .find((difference) => difference !== 0);
  return (differing ?? 0) > 0;
};

/** The newest release that a build of this flavour may install on a device of this API level. */
export const findCompatibleRelease = (
  releases: OrvaneRelease[],
  flavour: string,
  apiLevel: number,
): OrvaneRelease | undefined =>
  releases
    .filter(
      (release) => release.flavour?.toLowerCase() === flavour.toLowerCase() && (release.minimumSdk ?? 0) <= apiLevel,
    )
    .reduce<OrvaneRelease | undefined>(
      (held, release) => (held && !appHasNewerVersion(held.version, release.version) ? held : release),
      undefined,
    );
