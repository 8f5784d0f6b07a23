import { orderBy, partition } from 'es-toolkit';
import { STATUS_PRIORITY } from '@/core/constants/missions';
import { missionListGroupedByDate } from '@/features/missions/rules/missionCards';
import type { DisplayableMission, MissionId, MissionStatus } from '@/features/missions/types';
import type { DividerRow, ListRow, MissionRow } from '../types';

/** A mission with the status of its working copy, which decides in which section it is listed. */
export type Listed = { status: MissionStatus; mission: DisplayableMission };

const { STARTED, PENDING, DONE } = STATUS_PRIORITY;

/** Milliseconds; NaN if the mission has no valid date. */
const instantOf = ({ mission }: Listed): number => Date.parse(mission.missionDate ?? '');
const sortableInstant = (mission: Listed): number => instantOf(mission) || Number.NEGATIVE_INFINITY;
const newestFirst = (missions: Listed[]) => orderBy(missions, [sortableInstant], ['desc']);

export const isMissionStarted = ({ status }: Pick<Listed, 'status'>): boolean => STARTED.includes(status);
const isMissionDone = ({ status }: Listed) => DONE.includes(status);
const isMissionPending = ({ status }: Listed) => PENDING.includes(status);

const ORDER = [...PENDING, ...DONE];
const rankOf = ({ status }: Listed): number => ORDER.indexOf(status);

/** Missions in progress come first. The others are sorted by day, newest first, and within a day by status. */
export const arrangeMissions = (missions: Listed[]): Listed[] => {
  const [started, others] = partition(missions, isMissionStarted);
  const listed = others.filter((mission) => rankOf(mission) >= 0);
  const days = Object.entries(missionListGroupedByDate(listed, 'mission.missionDate'));
  return [
    ...started,
    ...orderBy(days, [([day]) => day], ['desc']).flatMap(([, ofDay]) =>
      orderBy(ofDay, [rankOf, sortableInstant], ['asc', 'desc']),
    ),
  ];
};

// ---- rows

export const newDivider = (name: string): DividerRow => ({ type: 'DIVIDER', name });
const toRow = (missionId: MissionId): MissionRow => ({ type: 'MISSION', missionId });
export const toRows = (missions: Listed[]): MissionRow[] => missions.map(({ mission }) => toRow(mission.id));

const section = (name: string, rows: MissionRow[]): ListRow[] => (rows.length > 0 ? [newDivider(name), ...rows] : []);

/** Missions in progress. Those of other organisations are listed only if the selected one has none. */
const inProgress = (own: Listed[], runningElsewhere: Listed[]): ListRow[] => {
  const started = own.filter(isMissionStarted);
  return section('IN PROGRESS', toRows(started.length > 0 ? newestFirst(started) : runningElsewhere));
};

/** `today` is the start of the current day in the device's time zone, in milliseconds. */
export const calculateNonDraftList = (own: Listed[], runningElsewhere: Listed[], today: number): ListRow[] => {
  const [overdue, upcoming] = partition(own.filter(isMissionPending), (mission) => instantOf(mission) < today);
  return [
    ...inProgress(own, runningElsewhere),
    ...section('OVERDUE', toRows(newestFirst(overdue))),
    ...section('UPCOMING', toRows(newestFirst(upcoming))),
    ...section('DONE', toRows(newestFirst(own.filter(isMissionDone)))),
  ];
};

export const calculateDraftList = (own: Listed[], runningElsewhere: Listed[], drafts: MissionId[]): ListRow[] => [
  ...inProgress(own, runningElsewhere),
  ...section('DRAFT', drafts.map(toRow)),
];
