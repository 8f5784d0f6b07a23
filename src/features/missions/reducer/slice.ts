import type { UnknownAction } from '@reduxjs/toolkit';
import { isSame } from '@/core/isSame';
import type { MissionId } from '../types';

/** Returns the record with these fields set, or the same object if nothing has changed. */
export const withFields = <R extends object>(record: R, fields: Partial<R>): R =>
  Object.entries(fields).every(([name, value]) => isSame(value, record[name as keyof R]))
    ? record
    : { ...record, ...fields };

/** Returns the old list if the new one holds the same entries in the same order. */
export const keepList = <T>(old: T[], next: T[]): T[] =>
  old.length === next.length && next.every((entry, i) => entry === old[i]) ? old : next;

export const changeEntries = <T>(list: T[], isMeant: (entry: T) => boolean, change: (entry: T) => T): T[] =>
  keepList(
    list,
    list.map((entry) => (isMeant(entry) ? change(entry) : entry)),
  );

export const removeEntries = <T>(list: T[], isMeant: (entry: T) => boolean): T[] =>
  keepList(
    list,
    list.filter((entry) => !isMeant(entry)),
  );

export const hasId =
  (id: MissionId | undefined) =>
  (entry: { id: MissionId }): boolean =>
    entry.id === id;

type Creator = ((...args: never[]) => { type: string; payload?: unknown }) & { type: string };
type Cases<S> = <C extends Creator>(
  creators: C[],
  change: (state: S, payload: ReturnType<C>['payload']) => Partial<S>,
) => void;

/**
 * Makes a reducer for a slice that holds all missions. Each case returns the fields that it changes. It does not use
 * Immer, which would walk through all missions and freeze them.
 */
export const sliceReducer = <S extends object>(define: (on: Cases<S>) => void) => {
  const table = new Map<string, (state: S, payload: never) => Partial<S>>();
  define((creators, change) => {
    for (const { type } of creators) table.set(type, change);
  });
  return (state: S, action: UnknownAction): S => {
    const change = table.get(action.type);
    return change ? withFields(state, change(state, action.payload as never)) : state;
  };
};
