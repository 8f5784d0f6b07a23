import { useSelector } from 'react-redux';
import { useWindow } from '@/components/hooks/useWindow';
import { getInstantMissionResult } from '@/features/missions/selectors/results';
import { MissionStatus } from '@/features/missions/types';
import { getFlightLogStep } from '../../rules/screen/stepContent';
import { getIsBusyElsewhere } from '../selectors';
import { InstantMissionFlightLogSection } from './InstantMissionFlightLogSection';
import { MissionTimes } from './MissionTimes';
import { StepDocumentation } from './StepDocumentation';

/** The running mission's times, and the forms and flight logs of its current step. */
export const InstantMissionDetailsSection = () => {
  const { isLandscape } = useWindow();
  const running = useSelector(getInstantMissionResult);
  const isBusyElsewhere = useSelector(getIsBusyElsewhere);
  if (!running || isBusyElsewhere) return null;

  const hasLanded = running.status === MissionStatus.DONE_FLYING;
  const flightLogStep = getFlightLogStep(running.status);
  return (
    <>
      <MissionTimes running={running} />
      {(hasLanded || running.status === MissionStatus.ON_SITE) && (
        <StepDocumentation missionId={running.id} hasLanded={hasLanded} />
      )}
      {flightLogStep && !isLandscape && <InstantMissionFlightLogSection missionStep={flightLogStep} />}
    </>
  );
};
