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

/**
 * Merges a page from the server into the list, newest first. Known entries take over only the server's `read`, and
 * entries that the page lacks are kept.
 */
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
 * The last page to request, so that the server sends more entries than the device has. Only the selected
 * organisation's entries are counted, as the server's pages are by organisation.
 */
export const lastPageToAsk = (held: UserNotification[], selected: number | undefined) =>
  Math.floor(held.filter(({ organisationId = selected }) => organisationId === selected).length / PAGE_SIZE);

export const markPosted = (held: UserNotification[], id: number) =>
  held.map((entry) => (entry.id === id ? { ...entry, read: true, markAsReadOffline: false } : entry));
