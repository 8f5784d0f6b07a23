import { GENERIC_INTEGRATION_CODE } from '@/core/constants/notices';
import type { NotamAccess } from '@/features/login/types';
import { isServerId } from '@/features/missions/rules/ids';
import { hasMissionEnded } from '@/features/missions/rules/status';
import type { DisplayableMission } from '@/features/missions/types';
import type { NotamAccessState } from '../types';

type ActiveJurisdictions = { id: number; notamAccess?: NotamAccess | null }[] | null | undefined;
type Jurisdiction = { id?: number | null } | null | undefined;
type Mission = DisplayableMission | null | undefined;

export const DEFAULT_INTEGRATION = 'ASA';

export const getIntegrationName = (integration: string): string => GENERIC_INTEGRATION_CODE[integration] ?? integration;

export const getNotamAccessState = (active: ActiveJurisdictions, jurisdiction: Jurisdiction): NotamAccessState => {
  if (!active || typeof jurisdiction?.id !== 'number') return { state: 'unknown' };
  const access = active.find(({ id }) => id === jurisdiction.id)?.notamAccess;
  if (!access?.available) return { state: 'readOnly' };
  if (access.credentialsConfigured || !access.integration) return { state: 'search' };
  return { state: 'login', integration: access.integration };
};

/** `checked` is the jurisdiction of the airspace check, which is used until the mission is saved. */
export const getNotamSectionAccess = (
  active: ActiveJurisdictions,
  mission: Mission,
  checked: Jurisdiction,
  notamsEnabled: boolean,
) => {
  const isSaved = isServerId(mission?.id);
  const access = getNotamAccessState(active, mission?.location?.airspaceJurisdiction ?? (isSaved ? null : checked));
  const enabled = notamsEnabled && access.state !== 'readOnly';
  return { access, enabled, visible: enabled || (isSaved && Boolean(mission?.notams?.length)) };
};

export const canChangeMissionNotams = (mission: Mission): boolean =>
  isServerId(mission?.id) && !hasMissionEnded(mission?.status);

export const getLockedReason = (mission: Mission, isOnline: boolean): string | undefined => {
  if (!isServerId(mission?.id)) return 'Save the mission to add or remove NOTAMs.';
  if (!canChangeMissionNotams(mission)) return 'This mission can no longer be changed.';
  return isOnline ? undefined : 'Connect to the internet to add or remove NOTAMs.';
};
