import { isNil, isString, uniqBy } from 'es-toolkit';
import { generateUnsavedId } from '@/core/ids';
import type { ServerUserNotification, UserNotification } from '../types';

export const PAGE_SIZE = 20;

export type NotificationPage = { results: ServerUserNotification[]; organisationId?: number };

const textOf = (value: unknown) => (isString(value) ? value : '');
const timeOf = ({ timestamp }: UserNotification) => Date.parse(timestamp) || 0;

const toEntry = (sent: ServerUserNotification): UserNotification => ({
  ...sent,
  subject: textOf(sent.subject),
  action: textOf(sent.action),
  reference: textOf(sent.reference),
  read: Boolean(sent.read),
  markAsReadOffline: false,
  localId: generateUnsavedId(),
  orvane: textOf(sent.reference).includes('missions/'),
});

/** Newest first. An entry that is held takes only the server's `read`, and one that the page lacks stays. */
export const mergePage = (held: UserNotification[], { results, organisationId }: NotificationPage) => {
  const usable = results.filter((sent) => !isNil(sent?.id));
  const arrived = new Map(usable.map((sent) => [sent.id, { ...toEntry(sent), organisationId }]));
  const kept = uniqBy(held, ({ id }) => id).map((entry) => {
    const twin = arrived.get(entry.id);
    arrived.delete(entry.id);
    return twin ? { ...entry, read: twin.read, localId: entry.localId || twin.localId, organisationId } : entry;
  });
  return [...arrived.values(), ...kept].sort((a, b) => timeOf(b) - timeOf(a));
};

/**
 * With the pages up to this one the server gives more entries than are held, unless it has no more. It pages by
 * organisation; the list keeps all.
 */
export const lastPageToAsk = (held: UserNotification[], selected: number | undefined) =>
  Math.floor(held.filter(({ organisationId = selected }) => organisationId === selected).length / PAGE_SIZE);

export const markPosted = (held: UserNotification[], id: number) =>
  held.map((entry) => (entry.id === id ? { ...entry, read: true, markAsReadOffline: false } : entry));
