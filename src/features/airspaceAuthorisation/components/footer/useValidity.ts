import { useEffect, useRef, useState } from 'react';
import { useSelector, useStore } from 'react-redux';
import { getExternalAirspaceAuthorizationOperationSummary } from '@/api/airspace';
import { useFetchData } from '@/components/hooks/useFetchData';
import { useForeground } from '@/components/hooks/useForeground';
import { entriesOf } from '@/core/general';
import { summariseValidity } from '@/features/airspace/rules/authorisation';
import { getPlannedCheckResult } from '@/features/airspace/selectors';
import {
  getCurrentMissionAirspaceAuthorisationList,
  getCurrentMissionLocationAirspaceJurisdictionAirspaceCheckerUrl,
} from '@/features/missions/selectors/currentMission';
import { getCurrentMission } from '@/features/missions/selectors/list';
import { refreshMissionInMissionPlanning } from '@/features/planMission/actions/saving';
import type { RootState } from '@/store/rootState';
import { getValidityLabel } from '../../rules/footer';
import { getIsPlannedOtherwise, getIsPlanning } from './selectors';

const REFETCH_DELAY = 500;

/**
 * The state of the mission's authorisation. Comes from the jurisdiction's own checker if it has one, or else from the
 * mission.
 */
export const useValidity = (canAuthorise: boolean) => {
  const store = useStore<RootState>();
  const mission = useSelector(getCurrentMission);
  const result = useSelector(getPlannedCheckResult);
  const checkerUrl = useSelector(getCurrentMissionLocationAirspaceJurisdictionAirspaceCheckerUrl);
  const validities = entriesOf(useSelector(getCurrentMissionAirspaceAuthorisationList)).map(({ validity }) => validity);
  const missionId = mission?.id;
  const isPlannedOtherwise = useSelector(getIsPlannedOtherwise);
  const isSaved = typeof missionId === 'number';
  const isJudged = isSaved && !isPlannedOtherwise;
  const type = result?.availableAutomatedAuthorisationList?.[0];

  // Everything that calls for a new answer: the check may end after the form has opened, the office may change the
  // mission, and the user may change the authorisations on the authority's pages.
  const subject = [missionId, mission?.modificationTime, isJudged, checkerUrl, type, ...validities].join();
  const [pausedAt, setPausedAt] = useState<string | null>(null);
  if (pausedAt !== null && pausedAt !== subject) setPausedAt(null);
  const enabled = isJudged && Boolean(checkerUrl && type) && pausedAt !== subject;

  // If a newer request has started meanwhile, the older one returns the newer one's answer.
  const newest = useRef<Promise<{ missionId: typeof missionId; validity?: string }>>(null);
  const fetchSummary = async () => {
    const asked = getExternalAirspaceAuthorizationOperationSummary(mission, result);
    newest.current = asked.then((summary) => ({ missionId, validity: summary?.validity }));
    await asked;
    return newest.current;
  };
  const { data, loading } = useFetchData(fetchSummary, [subject, enabled], { enabled });

  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);
  useForeground(() => {
    clearTimeout(timer.current);
    setPausedAt(subject);
    if (!canAuthorise || !isSaved || !getIsPlanning(store.getState())) return;
    store.dispatch(refreshMissionInMissionPlanning());
    timer.current = setTimeout(() => setPausedAt(null), REFETCH_DELAY);
  });

  const external = data?.missionId === missionId ? data?.validity : undefined;
  const validity = checkerUrl ? external : summariseValidity(validities).validity;
  return { ...getValidityLabel(isJudged, validity), isFetching: loading };
};
