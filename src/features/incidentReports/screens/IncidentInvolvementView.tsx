import { useState } from 'react';
import { ActivityIndicator } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { DroneAndPayload } from '@/assets/imgs/incidentReport/Impacts';
import { Button } from '@/components/buttons/Button';
import { appColors } from '@/core/palette';
import { findOpened } from '@/features/missions/rules/flights/sortieTwins';
import { getCurrentMissionSorties, getCurrentSortie } from '@/features/missions/selectors/currentResult';
import { getCurrentMission } from '@/features/missions/selectors/list';
import { getCurrentMissionId } from '@/features/missions/selectors/selection';
import type { Sortie } from '@/features/missions/types';
import { getIncidentReportState } from '@/store/rootState';
import { setInvolvement } from '../actions';
import { DropDown } from '../components/DropDown';
import { Buttons, IncidentScreen } from '../components/IncidentScreen';
import { craftChoices, flightChoices, pilotChoices, submittedPicks } from '../rules/involvement';
import { getIsSubmittingIncident, getUnfinishedIncident } from '../selectors';

/**
 * The state of a drop-down list. An empty preset also counts as a choice, because an incident can happen before any
 * flight.
 */
const usePick = (preset: number | null | undefined) => {
  const [{ id, isSelected }, setPick] = useState({ id: preset ?? null, isSelected: true });
  const onChoose = (chosen: number | null) => setPick({ id: chosen, isSelected: chosen !== null });
  return { id, isSelected, control: { chosenId: id, onChoose } };
};

/** The chosen flight, shown by its present number: a sync may renumber the flights while the screen is open. */
const useFlightPick = (sorties: Sortie[], preset: number | null | undefined) => {
  const findNumbered = (number: number | null | undefined) => sorties.findLast((sortie) => sortie.number === number);
  const [picked, setPicked] = useState(() => findNumbered(preset));
  const [isSelected, setIsSelected] = useState(true);
  const onChoose = (number: number | null) => {
    setPicked(findNumbered(number));
    setIsSelected(number !== null);
  };
  const flight = picked && findOpened(sorties, picked);
  return { flight, isSelected, control: { chosenId: flight?.number ?? null, onChoose } };
};

/** Asks for the pilot, the RPA and the flight. Its button submits the report. */
export const IncidentInvolvementView = () => {
  const dispatch = useDispatch();
  const missionId = useSelector(getCurrentMissionId);
  const mission = useSelector(getCurrentMission);
  const sorties = useSelector(getCurrentMissionSorties);
  const current = useSelector(getCurrentSortie);
  const isSubmitting = useSelector(getIsSubmittingIncident);
  const unfinished = useSelector(getUnfinishedIncident);
  const { missionId: begunId, flight: begun } = useSelector(getIncidentReportState).begunIn;
  const reported = begun && begunId === missionId ? findOpened(sorties ?? [], begun) : undefined;
  const preset = unfinished ? submittedPicks(unfinished, sorties) : (reported ?? current);
  const pilot = usePick(preset.pilotId);
  const craft = usePick(preset.craftId);
  const sortie = useFlightPick(sorties ?? [], preset.number);

  const submit = () => {
    const { flight } = sortie;
    // The flight of an unfinished report may have been corrected since, and is then not found. Keep the report's time.
    const time = (flight ? flight.startTime : unfinished?.incidentTime) ?? null;
    if (missionId !== null) dispatch(setInvolvement(missionId, pilot.id, craft.id, time));
  };
  const isComplete = missionId !== null && pilot.isSelected && craft.isSelected && sortie.isSelected;
  const footer = (
    <>
      {isSubmitting && <ActivityIndicator size="large" color={appColors.buttonColor} accessibilityLabel="Submitting" />}
      <Buttons>
        <Button
          title="Submit an Incident Report"
          color={appColors.buttonColor}
          disabled={!isComplete}
          onPress={submit}
        />
      </Buttons>
    </>
  );
  return (
    <IncidentScreen title="Who & what was Involved" footer={footer}>
      <DropDown name="Pilot" icon="user" choices={pilotChoices(mission)} {...pilot.control} />
      <DropDown name="RPA" icon={DroneAndPayload} choices={craftChoices(mission)} {...craft.control} />
      <DropDown name="Choose Flight" choices={flightChoices(sorties)} {...sortie.control} />
    </IncidentScreen>
  );
};
