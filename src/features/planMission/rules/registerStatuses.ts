import { maxBy } from 'es-toolkit';
import { appColors } from '@/core/palette';
import {
  EnforcementOutcome,
  type MissionRegisterStatus,
  type MissionWorkflow,
  RegisterStatus,
  type RegisterStatusEntry,
} from '../types';

const { requiredTextColor, gray4, pending, confirmGreen, exclamationYellow } = appColors;

type Display = { label: string; color: string; icon: string };

// Icons of Font Awesome 6.
export const REGISTER_STATUS_CONFIG: Record<RegisterStatus, Display> = {
  [RegisterStatus.SUSPENDED]: { label: 'Suspended', color: requiredTextColor, icon: 'plane-circle-xmark' },
  [RegisterStatus.EXPIRED]: { label: 'Expired', color: requiredTextColor, icon: 'plane-circle-xmark' },
  [RegisterStatus.NOT_AVAILABLE]: { label: 'Not Available', color: gray4, icon: 'plane-circle-xmark' },
  [RegisterStatus.NOT_ON_REGISTER]: { label: 'Not On Register', color: pending, icon: 'plane-circle-exclamation' },
  [RegisterStatus.PENDING]: { label: 'Pending', color: pending, icon: 'plane-circle-exclamation' },
  [RegisterStatus.ACTIVE]: { label: 'Active', color: confirmGreen, icon: 'plane-circle-check' },
  [RegisterStatus.REGISTER_DISABLED]: { label: 'Register Disabled', color: gray4, icon: 'plane-slash' },
};
const OFFLINE: Display = { label: 'Offline', color: gray4, icon: 'plane-slash' };
const FETCH_ERROR: Display = { label: 'Error', color: exclamationYellow, icon: 'triangle-exclamation' };
const NOT_APPLICABLE: Display = { label: 'Not Applicable', color: gray4, icon: 'plane-circle-exclamation' };

export const REGISTER_STATUS_SEVERITY: Record<RegisterStatus, number> = {
  [RegisterStatus.SUSPENDED]: 6,
  [RegisterStatus.EXPIRED]: 5,
  [RegisterStatus.NOT_AVAILABLE]: 4,
  [RegisterStatus.NOT_ON_REGISTER]: 3,
  [RegisterStatus.PENDING]: 2,
  [RegisterStatus.ACTIVE]: 1,
  [RegisterStatus.REGISTER_DISABLED]: 0,
};

/** `value` says whether the mission may fly. */
export const ENFORCEMENT_CONFIG: Record<EnforcementOutcome, { value: boolean; color: string; label: string }> = {
  [EnforcementOutcome.BLOCK]: { value: false, color: requiredTextColor, label: 'Blocked' },
  [EnforcementOutcome.ADVISE]: { value: true, color: pending, label: 'Advise' },
  [EnforcementOutcome.PASS]: { value: true, color: confirmGreen, label: 'Pass' },
};

export const ENFORCEMENT_SEVERITY: Record<EnforcementOutcome, number> = {
  [EnforcementOutcome.BLOCK]: 2,
  [EnforcementOutcome.ADVISE]: 1,
  [EnforcementOutcome.PASS]: 0,
};

// ---- the worst of several

/** The most severe value. A value that this version of the app does not know is the least severe one. */
const worstOf = <V extends string>(values: V[], severity: Partial<Record<V, number>>): V | null =>
  maxBy(values, (value) => severity[value] ?? -1) ?? null;

const isOnMissionSummary = (entry: RegisterStatusEntry): entry is MissionRegisterStatus =>
  'registerStatusGroupList' in entry;

type Verdict = { registerStatus: RegisterStatus; enforcementOutcome?: EnforcementOutcome; rpaIdList?: number[] };

const verdictsOf = (entry: RegisterStatusEntry): Verdict[] =>
  (isOnMissionSummary(entry) ? entry.registerStatusGroupList : [entry]).filter(
    ({ registerStatus }) => registerStatus !== RegisterStatus.REGISTER_DISABLED,
  );

const verdictsFor = (entityIds: number[], entries: RegisterStatusEntry[] | null | undefined): Verdict[] =>
  entityIds.flatMap((id) => (entries ?? []).filter(({ entityId }) => entityId === id).flatMap(verdictsOf));

const worstStatus = (verdicts: Verdict[]): RegisterStatus | null =>
  worstOf(
    verdicts.map(({ registerStatus }) => registerStatus),
    REGISTER_STATUS_SEVERITY,
  );

const worstOutcome = (verdicts: Verdict[]): EnforcementOutcome | null =>
  worstOf(
    verdicts.flatMap(({ enforcementOutcome }) => enforcementOutcome ?? []),
    ENFORCEMENT_SEVERITY,
  );

export const getWorstRegisterStatus = (entityIds: number[], entries?: RegisterStatusEntry[] | null) =>
  worstStatus(verdictsFor(entityIds, entries));

/** With `rpaId` only what applies to that RPA counts. */
export const getWorstMissionRegisterStatus = (
  entityIds: number[],
  entries?: RegisterStatusEntry[] | null,
  rpaId?: number | null,
) =>
  worstStatus(
    verdictsFor(entityIds, entries?.filter(isOnMissionSummary)).filter(
      ({ rpaIdList }) => rpaId == null || rpaIdList?.includes(rpaId),
    ),
  );

export const getWorstEnforcementOutcome = (entityIds: number[], entries?: RegisterStatusEntry[] | null) =>
  worstOutcome(verdictsFor(entityIds, entries));

// ---- display

type StatusInput = RegisterStatus | RegisterStatusEntry | null | undefined;

const isGroupedEntry = (input: StatusInput): input is MissionRegisterStatus =>
  typeof input === 'object' && input !== null && isOnMissionSummary(input);

type FetchState = { isConnected: boolean; hasFetchError?: boolean };

const displayOf = (input: StatusInput, { isConnected, hasFetchError }: FetchState): Display => {
  if (!isConnected) return OFFLINE;
  if (hasFetchError) return FETCH_ERROR;
  const verdicts = isGroupedEntry(input) ? verdictsOf(input) : [];
  const status = typeof input === 'string' ? input : worstStatus(verdicts);
  const display = status && REGISTER_STATUS_CONFIG[status];
  if (!display) return NOT_APPLICABLE;
  return worstOutcome(verdicts) === EnforcementOutcome.BLOCK ? { ...display, color: requiredTextColor } : display;
};

export const getRegisterStatusLabel = (input: StatusInput, fetched: FetchState) => displayOf(input, fetched).label;

export const getRegisterStatusIcon = (input: StatusInput, fetched: FetchState) => displayOf(input, fetched).icon;

export const getRegisterStatusCustomStyle = (input: StatusInput, fetched: FetchState) => {
  const { color, icon } = displayOf(input, fetched);
  return { item: {}, colors: { fulfilledBackgroundColor: color }, icon };
};

/** Only BLOCK stops a flight. */
export const getRegisterStatusAllowedToFly = (outcome?: EnforcementOutcome | null) => {
  const enforcement = outcome && ENFORCEMENT_CONFIG[outcome];
  if (!enforcement) return { value: true, color: gray4, info: '', visible: false };
  const { value, color, label } = enforcement;
  return { value, color, info: label, visible: outcome !== EnforcementOutcome.PASS };
};

/** The authorities whose registers count for a workflow. */
export const getWorkflowAuthorityIds = ({
  delegatedAuthorityId,
  additionalAuthorityIds,
}: Pick<MissionWorkflow, 'delegatedAuthorityId' | 'additionalAuthorityIds'>): number[] =>
  [delegatedAuthorityId, ...(additionalAuthorityIds ?? [])].filter((id): id is number => Number.isFinite(id));
