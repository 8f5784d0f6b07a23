import { isNil, omit, pick } from 'es-toolkit';
import { clearInterruptedTransfers } from '@/features/attachments/rules/interruptedTransfers';
import { clearInterruptedRuns } from '@/features/flightLogs/rules/interruptedRuns';
import { changeEntries } from '@/features/missions/reducer/slice';
import { clearInterruptedMarks, clearInterruptedStep } from '@/features/missions/rules/merge/interruptedMarks';
import type { MissionListState } from '@/features/missions/types';
import { clearInterruptedDownloads } from '@/features/offlineMode/rules/interruptedDownloads';
import {
  type Fields,
  migrateFromKeyValueStorage,
  migrateThrough,
  rootChanges,
  type StoredState,
  withEditedFields,
  withListedEdits,
  withNotamAccess,
  withoutDetailsMark,
} from './migrations';
import type { RootState } from './rootState';

export type Slices = { [slice: string]: Fields };

/** One file of the device. */
export type StoredKey = {
  name: string;
  /** Of the migrations; most files have none. */
  version?: number;
  migrate(stored: StoredState | null, rootRecord: Promise<StoredState | null>): Promise<StoredState | null>;
  /** What is stored of a slice, or of all slices in the root record. */
  select(state: Fields): Fields;
};

type OwnKey<State> = {
  /** Without this field a stored slice counts as empty, and older places are searched for it. */
  marker?: keyof State & string;
  only?: (keyof State)[];
  without?: (keyof State)[];
  changes?: ((state: Fields) => Fields)[];
};

/** Nothing runs after a start: by slice, the fields that say so in place of those that were stored. */
const refreshes: { [Slice in keyof RootState]?: (state: RootState[Slice]) => Partial<RootState[Slice]> } = {
  AttachmentReducer: clearInterruptedTransfers,
  AuthReducer: () => ({ isSameUser: true, onNetworkError: false }), // how the last verification ended
  FlightLoggingReducer: clearInterruptedRuns,
  IncidentReportReducer: () => ({ isSubmitting: false }),
  MissionListReducer: () => ({ pullRefreshStatus: false }),
  MissionResultsReducer: ({ missionResults, instantMissionResult }) => ({
    missionResults: changeEntries(missionResults, () => true, clearInterruptedMarks),
    ...(instantMissionResult && {
      instantMissionResult: clearInterruptedStep(clearInterruptedMarks(instantMissionResult)),
    }),
    clonedMissionResults: [],
  }),
  OfflineModeReducer: clearInterruptedDownloads,
  PlanMissionReducer: () => ({ fromCreateNewMission: false }),
};

/** The stored fields of a slice as they hold after a start. Fails for fields of the wrong shape. */
export const refresh = (slice: string, stored: Fields, held: Fields): Fields => {
  const clear = refreshes[slice as keyof RootState] as ((state: Fields) => Fields) | undefined;
  return { ...stored, ...clear?.({ ...held, ...stored }) };
};

/** The slices with a file of their own; nothing is moved into that of the crash log. */
const ownKeys: { [Slice in keyof RootState]?: OwnKey<RootState[Slice]> } = {
  AuthReducer: {
    marker: 'user',
    without: ['isPostLogin', 'isPostLoginFailing', 'updatingGenericCredentials', 'loginFlowActive'],
    changes: [withNotamAccess],
  },
  MissionResultsReducer: {
    marker: 'missionResults',
    without: ['missionViewMode', 'isCurrentMissionNotInList'],
    changes: [withListedEdits],
  },
  PlanMissionReducer: {
    marker: 'missionPlanningDetails',
    without: ['missionStartedInOrvane', 'unclearInputs', 'answered', 'aged', 'givenUp'],
    changes: [withEditedFields, withoutDetailsMark],
  },
  DocumentationReducer: { marker: 'currentIx' },
  ServerDocumentationReducer: { marker: 'serverDocumentation' },
  MissionDetailsReducer: { marker: 'missionDetailsExpandable', without: ['inputText'] },
  NativeCapabilitiesReducer: { marker: 'deviceInfo', only: ['disconnectionLogs', 'hasBeenLoadedFirstTime'] },
  MapStyleReducer: { marker: 'orgId' },
  OfflineModeReducer: { marker: 'offlineMissionPlanningDetailsList' },
  AirspaceReducer: { marker: 'jurisdictions' },
  NotificationsReducer: { marker: 'disclaimerList' },
  OrgDetailsReducer: { marker: 'orgMissionPlanningDetailsList' },
  SystemSettingsReducer: { marker: 'isAutoSync' },
  LotamStoreReducer: { marker: 'notices' },
  PrivacySettingsReducer: { marker: 'allowPerformanceData' },
  CrashLogReducer: {},
};

const rootSlices: (keyof RootState)[] = [
  'AttachmentReducer',
  'MissionListReducer',
  'MissionSelectionReducer',
  'IncidentReportReducer',
  'InsuranceReducer',
  'RequiredAttachmentReducer',
  'FlightLoggingReducer',
  'InFieldMaintenanceReducer',
  'EnhancedHelpReducer',
  'MapboxReducer',
  'InstantMissionReducer',
  'LotamStoreReducer', // it has its own file as well: either brings the notices back
];

export const rootKey: StoredKey = {
  name: 'root',
  version: rootChanges.length - 1,
  migrate: migrateFromKeyValueStorage(migrateThrough(rootChanges), 'root', ({ MissionListReducer }) =>
    isNil((MissionListReducer as Partial<MissionListState> | undefined)?.orgSelected),
  ),
  select: (slices) => pick(slices, rootSlices),
};

export const sliceKeys = Object.entries(ownKeys as { [slice: string]: OwnKey<Fields> }).map(
  ([name, { marker, only, without = [], changes = [] }]): StoredKey => ({
    name,
    version: changes.length > 0 ? changes.length - 1 : undefined,
    migrate: marker
      ? migrateFromKeyValueStorage(migrateThrough(changes), name, (state) => isNil(state[marker]))
      : async (stored) => stored,
    select: (slice) => (only ? pick(slice, only) : omit(slice, without)),
  }),
);

export const fieldsOf = (key: StoredKey, state: Slices): Fields =>
  key.select(key === rootKey ? state : (state[key.name] as Fields));

export const slicesOf = (key: StoredKey, fields: Fields): Slices =>
  key === rootKey ? (fields as Slices) : { [key.name]: fields };
