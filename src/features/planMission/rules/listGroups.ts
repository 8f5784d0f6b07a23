import { compareLowerCased } from '@/core/sorting';

export type InputListItem = {
  id: number;
  label: string;
  /** The entry that stands for no selection. */
  forNullValue?: boolean;
  workgroupIdList?: readonly number[] | null;
};

export type Grouping = {
  selectedWorkgroupId?: number | null;
  workgroups?: readonly { id: number; name?: string | null }[] | null;
  enabledGroupings?: boolean;
};

/** Puts the selected workgroup's items before the others. Without grouping there is one group, in the given order. */
export const groupListItems = (
  items: readonly InputListItem[],
  { selectedWorkgroupId, workgroups, enabledGroupings }: Grouping,
): { title?: string; items: readonly InputListItem[] }[] => {
  if (!selectedWorkgroupId || !workgroups?.length || !enabledGroupings) return [{ items }];
  const selected = workgroups.find(({ id }) => id === selectedWorkgroupId);
  const isOwn = ({ workgroupIdList }: InputListItem) => selected && workgroupIdList?.includes(selected.id);
  const sorted = [...items].sort((a, b) => compareLowerCased(a.label, b.label));
  return [
    { title: selected?.name || 'Selected Workgroup', items: sorted.filter(isOwn) },
    { title: 'Other Workgroups', items: sorted.filter((item) => !isOwn(item)) },
  ].filter((group) => group.items.length > 0);
};
