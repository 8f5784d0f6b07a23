import { uniqBy } from 'es-toolkit';

/** Adds a person or a piece of equipment typed in on the device. An entry already listed stays as it is. */
export const updateUnlistedDetails = <E extends { id: string }>(
  list: E[] | undefined,
  entry: E | null | undefined,
): E[] | undefined => (entry ? uniqBy([...(list ?? []), entry], ({ id }) => id) : list);

export { updateUnlistedDetails as updateUnlistedEquipment };
