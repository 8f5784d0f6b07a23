type Named = { id?: number | null; unsavedId?: string | null };

/** The entry of the same flight, by the server's id or else by the device's. Never by its place: flights get skipped. */
export const findTwin = <S extends Named>(list: readonly S[], { id, unsavedId }: Named): S | undefined =>
  (id ? list.find((sortie) => sortie.id === id) : undefined) ??
  (unsavedId ? list.find((sortie) => sortie.unsavedId === unsavedId) : undefined);
