import { useDispatch, useSelector, useStore } from 'react-redux';
import { getMissionById } from '@/features/missions/selectors/list';
import { navigate } from '@/navigation/service/navigation';
import { alerts } from '@/platform/alerts';
import type { RootState } from '@/store/rootState';
import { discardIncidentReport, setInvolvement } from '../actions';
import {
  getHasAbandonedReport,
  getIsSubmittingIncident,
  getMissionOfBegunReport,
  getNewIncidentReport,
  getUnfinishedIncidentOfOtherMission,
} from '../selectors';

const TITLE = 'An incident report has not been sent';

/**
 * Returns the function that starts a report. The device holds only one, so another mission's report first has to be
 * sent or discarded. That is possible here, because its mission may no longer be in the list.
 */
export const useStartReport = () => {
  const store = useStore<RootState>();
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
  const send = () => {
    // Read the report again: while the user was being asked, its mission may have got its server id or a backup.
    const { missionId, pilotId, rpaId, incidentTime } = getNewIncidentReport(store.getState()).body;
    if (missionId !== null) dispatch(setInvolvement(missionId, pilotId, rpaId, incidentTime));
  };
  return () =>
    alerts.show(TITLE, `${report} is still on this device. A new one can only be started once it is gone.`, [
      { text: 'Cancel', style: 'cancel' },
      { text: 'Discard It', style: 'destructive', onPress: discard },
      ...(other && other.missionId !== null ? [{ text: 'Send It', onPress: send }] : []),
    ]);
};
