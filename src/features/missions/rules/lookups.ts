import { FeatureFlag } from '@/core/constants/featureFlags';
import { PropulsionSystem, type RpaTypeMaintenance } from '@/features/maintenance/types';
import { CoreRole } from '@/features/organisations/types';
import type { BatterySet, Craft, Person, RpaType } from '@/features/planMission/types';
import type { MissionCrewDetails } from '../types';

type Maybe<T> = T | null | undefined;
type Id = Maybe<number>;
type ByRpaType<T> = Maybe<{ [rpaTypeId: string]: T }>;

const includesName = (names: Maybe<readonly string[]>, name: string): boolean => names?.includes(name) ?? false;
export const findSpecificOrgFeatureFlag = includesName;
export const findSpecificOrgPermission = includesName;

export const getCanCloneMission = (featureFlags: Maybe<readonly string[]>): boolean =>
  findSpecificOrgFeatureFlag(featureFlags, FeatureFlag.ORVANE_CLONE_MISSIONS);

export const getBatterySetById = (id: Id, batterySets: Maybe<BatterySet[]>): BatterySet | null =>
  batterySets?.find((batterySet) => batterySet.id === id) ?? null;

export const getCraftById = (id: Id, crafts: Maybe<Craft[]>): Craft | undefined =>
  crafts?.find((craft) => craft.id === id);

export const getCrewById = (personId: Id, crew: Maybe<MissionCrewDetails[]>): Partial<Person> | undefined =>
  crew?.find(({ person }) => person && person.id === personId)?.person;

export const findPilotInCommand = (crew: Maybe<MissionCrewDetails[]>): MissionCrewDetails | undefined =>
  crew?.find(({ role }) => role?.coreRole === CoreRole.PILOT_IN_COMMAND);

// ---- by the RPA's type

const findByRpaType = <T>(rpaId: Id, crafts: Maybe<Craft[]>, records: ByRpaType<T>): T | undefined => {
  const typeId = findRpaTypeIdByRpaId(rpaId, crafts);
  return typeId === undefined ? undefined : records?.[typeId];
};

export const findRpaTypeIdByRpaId = (rpaId: Id, crafts: Maybe<Craft[]>): number | undefined =>
  getCraftById(rpaId, crafts)?.rpaTypeId;

export const findRpaTypeByRpaId = (rpaId: Id, crafts: Maybe<Craft[]>, rpaTypes: ByRpaType<RpaType>) =>
  findByRpaType(rpaId, crafts, rpaTypes);

export const findRpaTypeMaintenanceByRpaId = (
  rpaId: Id,
  crafts: Maybe<Craft[]>,
  rpaTypeMaintenance: ByRpaType<RpaTypeMaintenance>,
) => findByRpaType(rpaId, crafts, rpaTypeMaintenance);

export const findRpaComponentsByRpaId = (...args: Parameters<typeof findRpaTypeMaintenanceByRpaId>) =>
  findRpaTypeMaintenanceByRpaId(...args)?.schematic?.components;

export const findRpaValidTaskTypesByRpaId = (...args: Parameters<typeof findRpaTypeMaintenanceByRpaId>) =>
  findRpaTypeMaintenanceByRpaId(...args)?.taskTypes?.filter(({ enabled }) => enabled);

export const getRpaPropulsionSystemById = (
  craftId: Id,
  crafts: Maybe<Craft[]>,
  rpaTypes: ByRpaType<RpaType>,
): PropulsionSystem => findRpaTypeByRpaId(craftId, crafts, rpaTypes)?.propulsionSystem ?? PropulsionSystem.OTHER;

/** @public */
export const isElectricRpa = (...args: Parameters<typeof getRpaPropulsionSystemById>): boolean =>
  getRpaPropulsionSystemById(...args) === PropulsionSystem.ELECTRIC;

/** @public */
export const isFuelRpa = (...args: Parameters<typeof getRpaPropulsionSystemById>): boolean =>
  getRpaPropulsionSystemById(...args) === PropulsionSystem.FUEL;
