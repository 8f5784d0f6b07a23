import { getDefaultTimezone } from '@/core/general';
import { compareNames } from '@/core/sorting';
import { findFlightAreaCentre } from '@/features/map/rules/centres';
import { DDToDMS } from '@/features/map/rules/coordinateText';
import { isServerId } from '@/features/missions/rules/ids';
import { type Approval, type MissionResult, MissionStatus } from '@/features/missions/types';
import { MISSION_APPROVAL_SETTINGS } from '@/features/planMission/rules/approvalSettings';
import type { DraftEntry, MissionListEntry } from '../types';

export const isDraftEntry = (entry: MissionListEntry): entry is DraftEntry => entry.status === MissionStatus.DRAFT;

// ---- texts on the card

const writePosition = (longitude?: number | null, latitude?: number | null): string =>
  Number.isFinite(longitude) && Number.isFinite(latitude)
    ? `${DDToDMS(latitude, false)}   ${DDToDMS(longitude, true)}`
    : '(No location)';

/** The location's name, or its coordinates for a draft and for a location without a name of its own. */
export const setupLocationName = (entry: MissionListEntry): string => {
  if (isDraftEntry(entry)) {
    const { longitude, latitude } = entry.mission.draftLocation?.centralCoordinate ?? {};
    return writePosition(longitude, latitude);
  }
  const { name, location } = entry.mission;
  if (location?.name && (!name || compareNames(location.name, name) !== 0)) return location.name;
  return writePosition(...(findFlightAreaCentre(location)?.geometry.coordinates ?? []));
};

export const summariseMission = (entry: MissionListEntry) => {
  const { name, missionDate, timeZone } = (isDraftEntry(entry) ? entry.mission.draftDetails : entry.mission) ?? {};
  return { name: name ?? '', missionDate, timeZone: timeZone || getDefaultTimezone() };
};

export const isDraftOverdue = ({ draftDetails }: MissionResult): boolean =>
  draftDetails !== undefined &&
  Date.now() > Date.parse(draftDetails.missionDate) + draftDetails.missionEstimatedTime * 1000;

export const getApprovalSettings = (approval?: Approval | null) =>
  MISSION_APPROVAL_SETTINGS[approval?.status ?? 'DEFAULT'] ?? MISSION_APPROVAL_SETTINGS.DEFAULT;

// ---- state of the sync

type LocalCopy = Pick<
  MissionResult,
  'id' | 'dirty' | 'syncing' | 'forBackup' | 'syncStatus' | 'syncError' | 'syncRetryCount'
>;

export const hasFailedSync = (result: LocalCopy | undefined): boolean =>
  isServerId(result?.id) && result?.syncStatus === 'failed';

export type SyncState =
  'onDeviceOnly' | 'unableToSync' | 'syncFailed' | 'syncing' | 'notSynced' | 'locked' | 'unsupported';

/** Returns the first state that applies, as the card shows only one icon. */
export const findSyncState = (
  entry: MissionListEntry,
  result: LocalCopy | undefined,
  isOfflineMission: boolean,
): SyncState | undefined => {
  if (isOfflineMission || !isServerId(entry.mission.id)) return 'onDeviceOnly';
  if (result?.forBackup) return 'unableToSync';
  if (hasFailedSync(result)) return 'syncFailed';
  if (result?.dirty) return result.syncing ? 'syncing' : 'notSynced';
  if (isDraftEntry(entry)) return entry.hasUnsupportedAdditionalAuthority ? 'locked' : undefined;
  return entry.isUnsupported ? 'unsupported' : undefined;
};

export const describeFailedSync = ({ syncError, syncRetryCount }: LocalCopy): string => {
  const attempt = syncRetryCount ? ` (attempt ${syncRetryCount + 1})` : '';
  return `This mission failed to sync${attempt}.\n\n${syncError || 'An unknown error occurred.'}`;
};
