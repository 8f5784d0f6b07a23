import { isNil } from 'es-toolkit';
import { useEffect, useState } from 'react';
import { useDispatch, useSelector } from 'react-redux';
import { EMPTY_LIST } from '@/core/selecting';
import { getAuthUser } from '@/features/login/selectors';
import { updateNoticeAcknowledgement } from '@/features/missionDetails/actions/notices';
import { isServerId } from '@/features/missions/rules/ids';
import { getCurrentMission, getSelectedOrg } from '@/features/missions/selectors/list';
import { getLocalNoticeAcknowledgementList, getPresentMissionId } from '@/features/missions/selectors/results';
import { goBack } from '@/navigation/service/navigation';
import type { MainStackParams } from '@/navigation/service/routes';
import type { RootState } from '@/store/rootState';
import { findNoticeDetails } from '../../rules/details';
import { getNoticeListForAirspaceCheck, getNoticeListForMissionPlanningByMissionId } from '../../selectors';

const CLOSING_DELAY = 250;

export const useNoticeDetails = (route: MainStackParams['noticeDetails']) => {
  const { noticeId, forPlanMission, forAirspace } = route;
  const dispatch = useDispatch();
  const missionId = useSelector((state: RootState) => getPresentMissionId(state, route.missionId));
  const orgId = useSelector(getSelectedOrg);
  const personId = useSelector(getAuthUser)?.id;
  const acknowledgements = useSelector((state: RootState) => getLocalNoticeAcknowledgementList(state, missionId));
  const planned = useSelector(
    (state: RootState) => getNoticeListForMissionPlanningByMissionId(state, missionId).notices,
  );
  const airspace = useSelector((state: RootState) =>
    forAirspace ? getNoticeListForAirspaceCheck(state).notices : EMPTY_LIST,
  );
  const listed = useSelector(getCurrentMission)?.missionNoticeList;

  const [isAcknowledging, setIsAcknowledging] = useState(false);
  useEffect(() => {
    if (!isAcknowledging) return;
    // Cancelled when the screen closes: if the user has already gone back, the app must not go back a second time.
    const timer = setTimeout(() => {
      setIsAcknowledging(false);
      goBack();
    }, CLOSING_DELAY);
    return () => clearTimeout(timer);
  }, [isAcknowledging]);

  const acknowledgeNoticeHandler = () => {
    if (isNil(missionId) || personId === undefined || typeof orgId !== 'number') return;
    setIsAcknowledging(true);
    const acknowledgementTime = new Date().toISOString();
    const record = { orgId, missionId, noticeId, personId, acknowledged: true, acknowledgementTime, forPlanMission };
    dispatch(updateNoticeAcknowledgement(record));
  };

  const details = findNoticeDetails(
    { ...route, isSavedMission: isServerId(missionId) },
    { planned, airspace, listed },
    { personId, acknowledgements },
  );
  return { details, isAcknowledging, acknowledgeNoticeHandler };
};
