type WithId = { id: number };

/** What came takes the place of what is held under the same id; the rest is added at the end. */
export const mergeNoticesById = <N extends WithId>(current: N[] = [], incoming: N[] = []): N[] =>
  incoming.length > 0 ? [...new Map([...current, ...incoming].map((notice) => [notice.id, notice])).values()] : current;

/** Keeps what a complete fetch has seen. */
export const pruneNoticesToRun = <N extends WithId>(notices: N[] = [], ids?: number[]): N[] => {
  if (!ids) return notices;
  const seen = new Set(ids);
  return notices.filter(({ id }) => seen.has(id));
};
