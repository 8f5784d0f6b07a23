import { mapValues, omit, pick, pickBy } from 'es-toolkit';
import type { AuthenticatedUser, AuthState, NotamAccess } from '@/features/login/types';
import { INITIAL_NEW_MISSION_DETAILS, INITIAL_NEW_MISSION_LOCATION } from '@/features/planMission/types';
import { keyValue } from '@/platform/keyValue';

export type Fields = { [name: string]: unknown };

/** The content of a state file: the fields of its slice, or the slices of the root record. */
export type StoredState = {
  /** The number of the latest migration that the state has been through; missing in the oldest states. */
  version?: number;
  /** The state comes from the older key-value store, which is not read again. */
  isMoved?: boolean;
  /** The same in a large file and in the changes that belong to it. */
  stamp?: string;
  state: Fields;
};

export const parseStoredState = (text: string): StoredState => {
  const stored: Partial<StoredState> | null = JSON.parse(text);
  if (typeof stored?.state !== 'object' || stored.state === null) throw new SyntaxError('This is no stored state.');
  return { ...stored, state: stored.state };
};

type Change = (state: Fields) => Fields;

/** Makes a function that applies the migrations which a state still lacks. Their index is the version. */
export const migrateThrough =
  (changes: Change[]) =>
  (stored: StoredState | null): StoredState | null => {
    const due = changes.slice((stored?.version ?? -1) + 1);
    return stored && due.length > 0
      ? { ...stored, version: changes.length - 1, state: due.reduce((state, change) => change(state), stored.state) }
      : stored;
  };

/** Takes a state without a file from the older key-value store, or from the root record that once held all slices. */
export const migrateFromKeyValueStorage =
  (migrate: (stored: StoredState | null) => StoredState | null, key: string, isEmpty: (state: Fields) => boolean) =>
  async (stored: StoredState | null, rootRecord: Promise<StoredState | null>): Promise<StoredState | null> => {
    if (stored?.isMoved) {
      keyValue.remove(key).catch(() => {}); // the file is readable, so the older copy is not needed any more
      return migrate(stored);
    }
    if (stored && !isEmpty(stored.state)) return migrate(stored);
    try {
      const text = await keyValue.get(key);
      const older = text === null ? null : parseStoredState(text);
      if (older && !isEmpty(older.state)) return migrate({ ...older, isMoved: true });
    } catch {
      return migrate(stored);
    }
    const former = (await rootRecord)?.state[key];
    return migrate(former ? { state: former as Fields } : stored);
  };

const NO_NOTAM_ACCESS: NotamAccess = { available: false, integration: null, credentialsConfigured: false };

const withNotamAccessOf = (user: AuthenticatedUser): AuthenticatedUser => ({
  ...user,
  activeJurisdictions: user.activeJurisdictions?.map((jurisdiction) => ({
    ...jurisdiction,
    notamAccess: jurisdiction.notamAccess ?? NO_NOTAM_ACCESS,
  })),
});

export const withNotamAccess = (state: Fields): Fields => {
  const { user, lastLoginUser } = state as Partial<AuthState>;
  return {
    ...state,
    ...(user ? { user: withNotamAccessOf(user) } : {}),
    ...(lastLoginUser ? { lastLoginUser: withNotamAccessOf(lastLoginUser) } : {}),
  };
};

/** For an open plan from before edits were noted: any of its fields may have been edited. */
export const withEditedFields = (state: Fields): Fields => ({
  isTimeZoneGiven: true,
  editedFields: [...Object.keys(state.newMissionDetails ?? {}), 'location'],
  ...state,
});

const changeEach =
  (list: string, change: Change): Change =>
  (state) =>
    Array.isArray(state[list]) ? { ...state, [list]: state[list].map(change) } : state;

const withoutMark = (plan: unknown): Fields => omit(plan as Fields, ['dirty']);

/** Removes a mark that the details of a plan once had to say that they were edited. */
export const withoutDetailsMark = (state: Fields): Fields =>
  state.newMissionDetails ? { ...state, newMissionDetails: withoutMark(state.newMissionDetails) } : state;

/** Lists the edited fields. The oldest copies have only one mark for all fields, so all are listed. */
const listEdits = (copy: Fields): Fields => {
  const [details, location] = [copy.draftDetails, copy.draftLocation] as (Fields | undefined)[];
  const ofLocation = location?.dirty ? ['location'] : [];
  const all = details?.dirty ? [...Object.keys(withoutMark(details)), ...ofLocation] : ofLocation;
  const editedFields = (details?.dirty && copy.editedFields) || (all.length > 0 && all);
  return {
    ...omit(copy, ['editedFields']),
    ...mapValues(pickBy(pick(copy, ['draftDetails', 'offlineCandidateDetails']), Boolean), withoutMark),
    ...(editedFields ? { editedFields } : {}),
    ...(copy.cutOffDraft ? { cutOffDraft: listEdits(copy.cutOffDraft as Fields) } : {}),
  };
};

export const withListedEdits = changeEach('missionResults', listEdits);

const changeSlice = (record: Fields, slice: string, change: Change): Fields =>
  record[slice] ? { ...record, [slice]: change(record[slice] as Fields) } : record;

const changeList = (record: Fields, slice: string, list: string, change: Change): Fields =>
  changeSlice(record, slice, changeEach(list, change));

const withoutPlanningMark = (entry: Fields) => omit(entry, ['offlinePlanningReady']);

export const rootChanges: Change[] = [
  (record) => record,
  (record) =>
    changeSlice(record, 'PlanMissionReducer', (state) => ({
      ...state,
      newMissionLocation: INITIAL_NEW_MISSION_LOCATION,
      newMissionDetails: INITIAL_NEW_MISSION_DETAILS,
    })),
  (record) =>
    changeSlice(record, 'MissionListReducer', (state) => ({
      ...state,
      statusFilter: state.statusFilter === 'DRAFT' ? 'DRAFT' : 'NON_DRAFT',
    })),
  ({ AboutReducer, ...others }) => {
    const record = AboutReducer ? { ...others, SettingsReducer: AboutReducer } : others;
    return changeList(
      changeList(record, 'OfflineModeReducer', 'offlineMissionPlanningDetailsList', withoutPlanningMark),
      'OrgDetailsReducer',
      'orgMissionPlanningDetailsList',
      withoutPlanningMark,
    );
  },
  (record) =>
    changeList(record, 'FlightLoggingReducer', 'flightLogList', (log) =>
      typeof log.lastModified === 'string' ? { ...log, lastModified: Number.parseInt(log.lastModified, 10) } : log,
    ),
];
