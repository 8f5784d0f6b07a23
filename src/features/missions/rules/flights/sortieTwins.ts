import { setAllNeedsSync } from '@/features/documentation/rules/sync';
import type { Sortie } from '../../types';

type Named = { id?: number | null; unsavedId?: string | null };

/** A flight that came without a text id has one made of the server's: the same on every device that holds it. */
export const textIdOf = ({ id, unsavedId }: Named): string | undefined =>
  unsavedId ?? (id ? `00000000-0000-4000-8000-${id.toString(16).padStart(12, '0')}` : undefined);

/** The entry of the same flight, by the server's id or else by the device's. Never by its place: flights get skipped. */
export const findTwin = <S extends Named>(list: readonly S[], flight: Named): S | undefined => {
  const { id } = flight;
  const twin = id ? list.find((sortie) => sortie.id === id) : undefined;
  const name = twin ? undefined : textIdOf(flight);
  return name ? list.find((sortie) => textIdOf(sortie) === name) : twin;
};

/** The flight under another id of the server's, or under none. What hangs on it knows it by the old one, and follows. */
export const withServerId = (sortie: Sortie, id: Sortie['id']): Sortie => {
  if (sortie.id === id) return sortie;
  const { id: before, unsavedId } = sortie;
  return { ...sortie, id, ...(before && { movedFrom: { id: before, unsavedId } }) };
};

/** The next post carries the flight with all its answers, also those that the server has had. */
export const toSendAgain = (sortie: Sortie): Sortie => ({
  ...sortie,
  formResponses: setAllNeedsSync(sortie.formResponses, true),
  dirty: true,
});
