import { useSelector } from 'react-redux';
import { FeatureFlag } from '@/core/constants/featureFlags';
import { getAuthUser } from '@/features/login/selectors';
import { findSpecificOrgFeatureFlag } from '@/features/missions/rules/lookups';
import { getCurrentMission, getSelectedOrgFeatureFlags } from '@/features/missions/selectors/list';
import { getLocalNoticeAcknowledgementList } from '@/features/missions/selectors/results';
import type { RootState } from '@/store/rootState';
import type { Reader } from '../rules/rows';

/** The facts about the user, the organisation and the open mission that every list of notices needs. */
export const useNoticeReader = () => {
  const mission = useSelector(getCurrentMission);
  const flags = useSelector(getSelectedOrgFeatureFlags);
  const personId = useSelector(getAuthUser)?.id;
  const acknowledgements = useSelector((state: RootState) => getLocalNoticeAcknowledgementList(state, mission?.id));
  const reader: Reader = { personId, acknowledgements };
  return {
    mission,
    reader,
    hasLotams: findSpecificOrgFeatureFlag(flags, FeatureFlag.LOTAMS),
    hasNotams: findSpecificOrgFeatureFlag(flags, FeatureFlag.NOTAMS),
  };
};
