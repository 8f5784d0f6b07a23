import { useState } from 'react';
import { useDispatch, useSelector } from 'react-redux';
import { Button } from '@/components/buttons/Button';
import { appColors } from '@/core/palette';
import { toOpened } from '@/features/missions/rules/flights/sortieTwins';
import { getCurrentSortie } from '@/features/missions/selectors/currentResult';
import { getCurrentMissionId } from '@/features/missions/selectors/selection';
import { backTo, navigate } from '@/navigation/service/navigation';
import { getIncidentReportState } from '@/store/rootState';
import { setImpacts, toggleImpact } from '../actions';
import { ImpactCard } from '../components/ImpactCard';
import { Buttons, IncidentScreen } from '../components/IncidentScreen';
import { markedImpacts, reportedImpact } from '../rules/impacts';
import { ImpactsGroups } from '../types';

const { PEOPLE, RPA_PAYLOAD, THIRD_PARTY_PROPERTY, AIRSPACE_INFRASTRUCTURE } = ImpactsGroups;
const GROUPS = [PEOPLE, RPA_PAYLOAD, THIRD_PARTY_PROPERTY, AIRSPACE_INFRASTRUCTURE];

/** Asks what the incident affected. */
export const IncidentObservationView = () => {
  const dispatch = useDispatch();
  const missionId = useSelector(getCurrentMissionId);
  // Note the flight at the start: another crew may begin a new one before the first impact is marked.
  const [flight] = useState(useSelector(getCurrentSortie));
  const marked = markedImpacts(useSelector(getIncidentReportState), missionId);
  const impact = reportedImpact(marked);
  const goOn = () => {
    if (impact) dispatch(setImpacts(impact, missionId));
    navigate('details');
  };
  const footer = (
    <Buttons isRow>
      <Button title="BACK" color={appColors.gray5} disabled />
      <Button title="NEXT" color={appColors.buttonColor} disabled={!impact} onPress={goOn} />
    </Buttons>
  );
  return (
    <IncidentScreen title="Observation" onBack={() => backTo('incidentReport')} footer={footer}>
      {GROUPS.map((group) => (
        <ImpactCard
          key={group}
          group={group}
          marked={marked}
          onToggle={(one) => dispatch(toggleImpact(one, missionId, flight && toOpened(flight)))}
        />
      ))}
    </IncidentScreen>
  );
};
