import { findTwin } from '@/features/missions/rules/flights/sortieTwins';
import { isServerId } from '@/features/missions/rules/ids';
import type { AttachmentPlace, StoredAttachment } from '../types';

type Flight = { id?: number | null; unsavedId?: string | null };

export const missionIdOf = ({ missionId, entityId }: Pick<StoredAttachment, 'missionId' | 'entityId'>) =>
  missionId ?? entityId;

/**
 * The ids of the flight that a file belongs to. If the flight has no server id, its text id may be in either field.
 */
export const flightOfFile = ({
  entityId,
  entityUnsavedId,
}: Pick<StoredAttachment, 'entityId' | 'entityUnsavedId'>): Flight =>
  isServerId(entityId) ? { id: entityId, unsavedId: entityUnsavedId } : { unsavedId: entityUnsavedId ?? entityId };

export const isOfFlight = (record: StoredAttachment, flight: Flight): boolean =>
  record.entityType === 'Sortie' && Boolean(findTwin([flight], flightOfFile(record)));

/**
 * Where to upload a file; undefined while its mission or flight has no server id. If the flight no longer exists, the
 * file goes to the mission. `flights` is undefined if the mission is no longer on the device.
 */
export const placeOf = (record: StoredAttachment, flights?: readonly Flight[]): AttachmentPlace | undefined => {
  const missionId = missionIdOf(record);
  if (!isServerId(missionId)) return undefined;
  if (record.entityType !== 'Sortie') return { missionId };
  if (!flights) return { missionId, flightId: flightOfFile(record).id ?? undefined };
  const flight = findTwin(flights, flightOfFile(record));
  if (!flight) return { missionId };
  return flight.id ? { missionId, flightId: flight.id } : undefined;
};

/** The description, or null if the field contains only the id of the mission, as it does for an imported file. */
export const withoutLink = (description: string | null, missionId: number | string | null) =>
  description && description !== String(missionId) ? description : null;
