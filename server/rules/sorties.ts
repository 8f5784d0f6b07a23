import { isEqual, omitBy, sortBy } from 'es-toolkit';
import type { ServerSortie } from '../types';
import { type MissionRecord, newId, type World } from '../world';
import { mergeAnswers } from './answers';
import type { GivenSortie } from './commands';
import { nowAfter } from './time';

const BLANK = {
  craftId: null,
  pilotId: null,
  batterySetId: null,
  equipmentIds: [],
  formResponses: {},
  unlistedPilot: null,
  unlistedRpa: null,
  unlistedBatterySet: null,
  unlistedEquipment: [],
};

/** The whole record of an unlisted entry; if `id` is undefined, the one from before. */
const unlisted = <T extends { id: string }>(id: string | null | undefined, known: T[], before: T | null): T | null => {
  if (id === undefined) return before;
  return known.find((one) => one.id === id) ?? (before?.id === id ? before : null);
};

const merged = (mission: MissionRecord, before: ServerSortie | undefined, given: GivenSortie, id: number) => {
  const { unlistedPilotId, unlistedRpaId, unlistedBatterySetId, unlistedEquipmentIds, formResponses, ...fields } =
    given;
  const old = before ?? { ...BLANK, modificationTime: '' };
  const next = {
    ...old,
    ...omitBy(fields, (value) => value === undefined),
    number: given.number,
    status: given.status,
    id,
    unsavedId: given.unsavedId ?? before?.unsavedId ?? null,
    equipmentIds: given.equipmentIds ?? old.equipmentIds,
    formResponses: mergeAnswers(old.formResponses, formResponses ?? {}),
    unlistedPilot: unlisted(unlistedPilotId, mission.unlistedPersonnel, old.unlistedPilot),
    unlistedRpa: unlisted(unlistedRpaId, mission.unlistedRpas, old.unlistedRpa),
    unlistedBatterySet: unlisted(unlistedBatterySetId, mission.unlistedBatterySets, old.unlistedBatterySet),
    unlistedEquipment: unlistedEquipmentIds
      ? unlistedEquipmentIds.flatMap(
          (one) =>
            unlisted(one, mission.unlistedEquipment, old.unlistedEquipment.find((known) => known.id === one) ?? null) ??
            [],
        )
      : old.unlistedEquipment,
  } as ServerSortie;
  return isEqual(before, next) ? next : { ...next, modificationTime: nowAfter(before?.modificationTime) };
};

/**
 * Merges the flights that a device has sent. Its list is complete: flights that are missing in it are removed. An id
 * counts only if this mission has a flight with it.
 */
export const mergeSorties = (world: World, mission: MissionRecord, given: GivenSortie[]): ServerSortie[] => {
  const left = [...mission.sorties];
  const take = (matches: (one: ServerSortie) => boolean) => {
    const index = left.findIndex(matches);
    return index < 0 ? undefined : left.splice(index, 1)[0];
  };
  const byId = given.map((sortie) => (sortie.id ? take(({ id }) => id === sortie.id) : undefined));
  const sorties = given.map((sortie, index) => {
    const before =
      byId[index] ?? (sortie.unsavedId ? take(({ unsavedId }) => unsavedId === sortie.unsavedId) : undefined);
    return merged(mission, before, sortie, before?.id ?? newId(world));
  });
  return sortBy(sorties, ['number']);
};
