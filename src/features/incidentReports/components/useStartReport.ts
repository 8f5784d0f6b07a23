import { useDispatch, useSelector } from 'react-redux';
import { getMissionById } from '@/features/missions/selectors/list';
import { navigate } from '@/navigation/service/navigation';
import { alerts } from '@/platform/alerts';
import type { RootState } from '@/store/rootState';
import { discardIncidentReport, setInvolvement } from '../actions';
import {
  getHasAbandonedReport,
  getIsSubmittingIncident,
  getMissionOfBegunReport,
  getUnfinishedIncidentOfOtherMission,
} from '../selectors';

const TITLE = 'An incident report has not been sent';

/**
 * The device holds one report, so another mission's has to go first. It can be sent from here, as its mission may have
 * left the list.
 */
export const useStartReport = () => {
  const dispatch = useDispatch();
  const other = useSelector(getUnfinishedIncidentOfOtherMission);
  const isAbandoned = useSelector(getHasAbandonedReport);
  const begunIn = useSelector(getMissionOfBegunReport);
  const name = useSelector((state: RootState) => getMissionById(state, other ? other.missionId : begunIn)?.name);
  const isSubmitting = useSelector(getIsSubmittingIncident);
  const start = () => navigate('incidentReportProcess');
  if (!other && !isAbandoned) return start;

  const report = `The report for ${name ? `"${name}"` : 'another mission'}`;
  if (isSubmitting) return () => alerts.show(TITLE, `${report} is being sent. Try again in a moment.`);

  const discard = () => {
    dispatch(discardIncidentReport());
    start();
  };
  const missionId = other?.missionId ?? null;
  const send = other &&
    missionId !== null && {
      text: 'Send It',
      onPress: () => dispatch(setInvolvement(missionId, other.pilotId, other.rpaId, other.incidentTime)),
    };
  return () =>
    alerts.show(TITLE, `${report} is still on this device. A new one can only be started once it is gone.`, [
      { text: 'Cancel', style: 'cancel' },
      { text: 'Discard It', style: 'destructive', onPress: discard },
      ...(send ? [send] : []),
    ]);
};
