type WithId = { id: number };

/** Replaces notices with the incoming ones of the same id and adds the rest at the end. */
export const mergeNoticesById = <N extends WithId>(current: N[] = [], incoming: N[] = []): N[] =>
  incoming.length > 0 ? [...new Map([...current, ...incoming].map((notice) => [notice.id, notice])).values()] : current;

/** Removes the notices that a complete fetch has not returned. Without `ids`, all stay. */
export const pruneNoticesToRun = <N extends WithId>(notices: N[] = [], ids?: number[]): N[] => {
  if (!ids) return notices;
  const seen = new Set(ids);
  return notices.filter(({ id }) => seen.has(id));
};
