import { compact, uniq } from 'es-toolkit';
import { type SyncBannerEntry, SyncBannerMode } from '@/features/home/types';

/** The mode of banners whose parent does not set one. */
export const syncBannerSettings = { mode: SyncBannerMode.ALL };
/** @public For trying out the modes. The app never changes it. */
export const setSyncBannerMode = (mode: SyncBannerMode) => {
  syncBannerSettings.mode = mode;
};

/** Joins the messages to one text that contains each sentence only once. */
export const combineMessages = (messages: (string | null | undefined)[]): string =>
  uniq(messages.flatMap((message) => (message ?? '').split(/(?<=[.!?])\s+/).map((sentence) => sentence.trim())))
    .filter(Boolean)
    .join(' ');

const combine = (entries: SyncBannerEntry[]): SyncBannerEntry => {
  const names = uniq(compact(entries.map(({ organisationName }) => organisationName)));
  return {
    key: 'combined',
    organisationName: names.length === 1 ? names[0] : undefined,
    message: combineMessages(entries.map(({ message }) => message)),
    onRetry: () => {
      for (const { onRetry } of entries) onRetry();
    },
  };
};

export const resolveSyncBanners = (
  given: (SyncBannerEntry | false | null | undefined)[],
  mode: SyncBannerMode,
): { entries: SyncBannerEntry[]; isPlainText: boolean } => {
  const entries = compact(given);
  const banners = (shown: SyncBannerEntry[]) => ({ entries: shown, isPlainText: false });
  if (mode === SyncBannerMode.NONE || entries.length === 0) return banners([]);
  if (mode === SyncBannerMode.SINGLE) return banners(entries.slice(0, 1));
  if (mode === SyncBannerMode.COMBINED) return banners(entries.length > 1 ? [combine(entries)] : entries);
  return { entries, isPlainText: mode === SyncBannerMode.MESSAGE_ONLY };
};
