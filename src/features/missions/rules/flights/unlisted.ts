/** Adds a person or a piece of equipment typed in on the device. An entry already listed stays as it is. */
export const updateUnlistedDetails = <E extends { id: string }>(
  list: E[] | undefined,
  entry: E | null | undefined,
): E[] | undefined => {
  if (!entry || list?.some(({ id }) => id === entry.id)) return list;
  return [...(list ?? []), entry];
};

export { updateUnlistedDetails as updateUnlistedEquipment };
