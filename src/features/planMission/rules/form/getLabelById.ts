import { NOT_AVAILABLE } from '@/core/orgDates';

type Entry = { id: unknown; label?: string | null };

export const getLabelById = (list: readonly Entry[] | null | undefined, id: unknown): string =>
  list?.find((entry) => entry.id === id)?.label ?? NOT_AVAILABLE;
