import { useSelector } from 'react-redux';
import { getAirspaceJurisdiction } from '@/features/airspace/selectors';
import { getAuthUser } from '@/features/login/selectors';
import type { DisplayableMission } from '@/features/missions/types';
import { getNotamSectionAccess } from '../rules/access';

export const useNotamSectionAccess = (mission: DisplayableMission | null | undefined, notamsEnabled: boolean) => {
  const user = useSelector(getAuthUser);
  const checked = useSelector(getAirspaceJurisdiction);
  return getNotamSectionAccess(user?.activeJurisdictions, mission, checked, notamsEnabled);
};
