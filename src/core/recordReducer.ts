import { createNextState, type Draft, type UnknownAction } from '@reduxjs/toolkit';

type Id = number | string;
type MissionAction = { type: string; payload: { missionId?: Id | null } };
type Creator = ((...args: never[]) => MissionAction) & { type: string };
type Cases<R> = <C extends Creator>(
  creators: C[],
  change: (record: Draft<R>, payload: ReturnType<C>['payload'], action: ReturnType<C>) => void,
) => void;

/**
 * A reducer over a list in which each action changes the records with the payload's `missionId`. The cost of an action
 * does not grow with what the records hold, and an action that changes nothing returns the same list.
 */
export const recordReducer = <R extends { id: Id }>(define: (on: Cases<R>) => void) => {
  const table = new Map<string, (record: Draft<R>, payload: never, action: never) => void>();
  define((creators, change) => {
    for (const { type } of creators) table.set(type, change);
  });
  return (records: R[], action: UnknownAction): R[] => {
    const change = table.get(action.type);
    if (!change) return records;
    const { missionId } = action.payload as MissionAction['payload'];
    const next = records.map((record) =>
      record.id === missionId
        ? createNextState(record, (draft) => change(draft, action.payload as never, action as never))
        : record,
    );
    return next.some((record, i) => record !== records[i]) ? next : records;
  };
};
