import { leaveAndReturn } from '../appState/index.web';
import { remembered } from '../browserMemory';
import { deviceInfo } from '../deviceInfo';
import { position } from '../position';
import type { PositionError } from '../position/types';
import { offerToTests } from '../testDevice';
import { onlyOf } from './platforms';
import type { PermissionId, PermissionResult, Permissions } from './types';

const answers = remembered<Partial<Record<PermissionId, PermissionResult>>>('permissions', {});
const allFiles = remembered('allFilesAccess', false);

const note = (id: PermissionId, result: PermissionResult) => {
  answers.set({ ...answers.get(), [id]: result });
  return result;
};

const check = async (id: PermissionId) => answers.get()[id] ?? 'denied';

/** Makes the browser ask the user for the permission. A page can only do that by requesting a position. */
const askForPosition = (): Promise<PermissionResult> =>
  position.current({ timeout: 10000, maximumAge: Number.POSITIVE_INFINITY }).then(
    () => 'granted',
    ({ code }: PositionError) => (code === 1 ? 'denied' : 'granted'),
  );

/**
 * Grants every request, as a person would, unless a test has set "blocked". Only for the position the browser really
 * asks the user, since it would give none otherwise.
 */
export const permissions = {
  check,
  /** A browser that plays no phone answers as an Android phone does. */
  checkMultiple: async (ids) =>
    Object.fromEntries(
      await Promise.all(
        onlyOf(deviceInfo.os === 'ios' ? 'ios' : 'android', ids).map(async (id) => [id, await check(id)] as const),
      ),
    ),
  request: async (id) => {
    const before = await check(id);
    if (before !== 'denied') return before;
    return note(id, id.includes('LOCATION') ? await askForPosition() : 'granted');
  },
  openSettings: async () => {},
  hasAllFilesAccess: async () => allFiles.get(),
  openAllFilesAccessSettings: async () => {
    allFiles.set(true);
    leaveAndReturn();
    return true;
  },
} satisfies Permissions;

offerToTests('permissions', { set: answers.set, setAllFilesAccess: allFiles.set });
