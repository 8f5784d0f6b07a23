import { findTwin } from '@/features/missions/rules/flights/sortieTwins';
import { isServerId } from '@/features/missions/rules/ids';
import type { AttachmentPlace, StoredAttachment } from '../types';

type Flight = { id?: number | null; unsavedId?: string | null };

export const missionIdOf = ({ missionId, entityId }: Pick<StoredAttachment, 'missionId' | 'entityId'>) =>
  missionId ?? entityId;

/** A flight without a server id may stand in either field. */
export const flightOfFile = ({
  entityId,
  entityUnsavedId,
}: Pick<StoredAttachment, 'entityId' | 'entityUnsavedId'>): Flight =>
  isServerId(entityId) ? { id: entityId, unsavedId: entityUnsavedId } : { unsavedId: entityUnsavedId ?? entityId };

export const isOfFlight = (record: StoredAttachment, flight: Flight): boolean =>
  record.entityType === 'Sortie' && Boolean(findTwin([flight], flightOfFile(record)));

/**
 * Where a file goes; nothing while its mission or its flight has no server id. That of a flight which is gone goes as the
 * mission's. `flights` is absent when the device no longer holds the mission.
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

/** An imported file holds a link to its mission in the place of a description. */
export const withoutLink = (description: string | null, missionId: number | string | null) =>
  description && description !== String(missionId) ? description : null;
