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

/** One state file on the device. */
export type StoredKey = {
  name: string;
  /** The number of the latest migration; most files have no migrations. */
  version?: number;
  migrate(stored: StoredState | null, rootRecord: Promise<StoredState | null>): Promise<StoredState | null>;
  /** Picks what is stored: the fields of a slice, or the slices of the root record. */
  select(state: Fields): Fields;
};

type OwnKey<State> = {
  /** Without this field a stored slice counts as empty, and older places are searched for it. */
  marker?: keyof State & string;
  only?: (keyof State)[];
  without?: (keyof State)[];
  changes?: ((state: Fields) => Fields)[];
};

/** The fields of each slice that are reset after a start, because no work runs then. */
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

/** Returns the stored fields of a slice, without marks of running work. Fails for fields of the wrong shape. */
export const refresh = (slice: string, stored: Fields, held: Fields): Fields => {
  const clear = refreshes[slice as keyof RootState] as ((state: Fields) => Fields) | undefined;
  return { ...stored, ...clear?.({ ...held, ...stored }) };
};

/**
 * The slices with a file of their own. Only the crash log has never been stored anywhere else, so it needs no marker.
 */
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
  'LotamStoreReducer', // also has its own file: the notices can come back from either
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
