import { xor } from 'es-toolkit';
import { useState } from 'react';
import { useDispatch, useSelector } from 'react-redux';
import { Button } from '@/components/buttons/Button';
import { appColors } from '@/core/palette';
import { getCurrentMissionId } from '@/features/missions/selectors/selection';
import { backTo, navigate } from '@/navigation/service/navigation';
import { setImpacts } from '../actions';
import { ImpactCard } from '../components/ImpactCard';
import { Buttons, IncidentScreen } from '../components/IncidentScreen';
import { reportedImpact } from '../rules/impacts';
import { getUnfinishedIncident } from '../selectors';
import { type Impacts, ImpactsGroups } from '../types';

const { PEOPLE, RPA_PAYLOAD, THIRD_PARTY_PROPERTY, AIRSPACE_INFRASTRUCTURE } = ImpactsGroups;
const GROUPS = [PEOPLE, RPA_PAYLOAD, THIRD_PARTY_PROPERTY, AIRSPACE_INFRASTRUCTURE];

/** What the incident affected. */
export const IncidentObservationView = () => {
  const dispatch = useDispatch();
  const missionId = useSelector(getCurrentMissionId);
  const submitted = useSelector(getUnfinishedIncident)?.impacts;
  const [impactsSelected, setSelected] = useState(submitted ? [submitted] : []);
  const impact = reportedImpact(impactsSelected);
  const toggle = (one: Impacts) => setSelected((marked) => xor(marked, [one]));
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
        <ImpactCard key={group} group={group} marked={impactsSelected} onToggle={toggle} />
      ))}
    </IncidentScreen>
  );
};
