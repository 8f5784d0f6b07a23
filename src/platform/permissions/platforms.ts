import type { PermissionId } from './types';

export const onlyOf = (os: string, ids: PermissionId[]) => ids.filter((id) => id.startsWith(`${os}.permission.`));
