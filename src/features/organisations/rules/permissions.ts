import { findSpecificOrgPermission } from '@/features/missions/rules/lookups';
import { type Organisation, type Permissions, Roles } from '../types';

export const orgHasPermission = (organisation: Pick<Organisation, 'permissions'>, permission: Permissions): boolean =>
  findSpecificOrgPermission(organisation.permissions, permission);

/** @public */
export const LIMITED_FOR_FLYING: readonly Roles[] = [Roles.PILOT, Roles.PILOT_INSTANT_MISSION];

/** @public */
export const hasOnlyTheRequiredRoles = (requiredRoles: readonly string[], roles: readonly string[]): boolean =>
  roles.length === requiredRoles.length && roles.every((role) => requiredRoles.includes(role));
