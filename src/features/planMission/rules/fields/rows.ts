import { compareLowerCased } from '@/core/sorting';

/** Shown instead of the name of something that the organisation no longer lists. */
export const UNKNOWN = 'N/A';

export type ChoiceItem = { id: number; label: string; forNullValue?: boolean; workgroupIdList?: number[] };

/** The item that opens the picker with all entries. */
export const VIEW_ALL: ChoiceItem = { id: 0, label: 'View All' };

export const sortByLabel = <T extends ChoiceItem>(items: T[]): T[] =>
  [...items].sort((a, b) => compareLowerCased(a.label, b.label));

/** The item that empties the field, then the organisation's entries. */
export const toOptionalChoices = (none: string, entries: readonly { id: number; name: string }[]): ChoiceItem[] => [
  { id: -1, label: none, forNullValue: true },
  ...sortByLabel(entries.map(({ id, name }) => ({ id, label: name ?? UNKNOWN }))),
];

export const getLabelById = (items: ChoiceItem[], wanted: number): string =>
  items.find(({ id }) => id === wanted)?.label ?? UNKNOWN;

/** Null while nothing is chosen. */
export const getChosenLabel = (items: ChoiceItem[], chosen: number | null | undefined): string | null =>
  chosen ? getLabelById(items, chosen) : null;

/** A closed row shows its value above its label; any other shows its label above the prompt. */
export const getRowTexts = (label: string, prompt: string, value: string | null | undefined, isOpen: boolean) =>
  value && !isOpen ? { title: value, subtitle: label } : { title: label, subtitle: prompt };
