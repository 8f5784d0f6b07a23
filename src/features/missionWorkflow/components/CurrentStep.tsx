import { orderBy } from 'es-toolkit';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { useHasLasted } from '@/components/hooks/useHasLasted';
import { useWindow } from '@/components/hooks/useWindow';
import { LoadingScreen } from '@/components/panels/LoadingScreen';
import { PATIENCE } from '@/core/constants/requests';
import { getGlobalRenderKey } from '@/features/device/selectors';
import { UnsentReportButton } from '@/features/incidentReports/components/UnsentReportButton';
import { skipTimeLine } from '@/features/missions/rules/missionStep';
import { FlightReview } from '@/features/sortie/components/flight/FlightReview';
import { getActionButtonColor, isFlightRecordStep } from '@/features/sortie/rules/flightRecordStep';
import { SortieStatus } from '@/features/sortie/types';
import { navigate } from '@/navigation/service/navigation';
import { deviceInfo } from '@/platform/deviceInfo';
import type { RootState } from '@/store/rootState';
import { flightOf } from '../rules/missionRun';
import { getCurrentPageSettings, isSkippingPostMission } from '../rules/pages';
import { startNewFlight } from '../rules/workflowMoves';
import { getStepLoadingText } from '../selectors';
import { ButtonActionStep } from './bar/ButtonActionStep';
import { InfoPanel } from './pages/InfoPanel';
import { StepContent } from './pages/StepContent';
import { StepFooter } from './timeline/StepFooter';
import { useMove } from './useMove';
import { type StepInputs, useStepControls } from './useStepControls';

const Review = ({ run, host }: Pick<StepInputs, 'run' | 'host'>) => {
  const perform = useMove(host);
  return (
    <FlightReview
      missionId={run.result.id}
      currentMissionSorties={orderBy(run.result.sorties, ['number'], ['desc'])}
      isSkippingPostMission={isSkippingPostMission(run)}
      startNewFlight={() => perform(startNewFlight(run))}
      onNavToFlightRecordsView={(index) => navigate('flightRecords', { index })}
      onToggleDocumentation={host.onToggleDocumentation}
      onEndMission={host.onEndMission}
      prepareModal={host.prepareModal}
    />
  );
};

/**
 * The text of the loading card. None while the crew works in an open panel: the card would close it, with its pickers
 * and what has been typed.
 */
const useLoadingText = (isPanelOpen: boolean) => {
  const isLoading = useSelector((state: RootState) => getStepLoadingText(state) !== undefined);
  const isLate = useHasLasted(isLoading, PATIENCE);
  const text = useSelector((state: RootState) => getStepLoadingText(state, isLate));
  const [wasInUse, setInUse] = useState(false);
  const isInUse = isPanelOpen && (wasInUse || !text);
  if (isInUse !== wasInUse) setInUse(isInUse);
  return isInUse ? undefined : text;
};

type Props = StepInputs & {
  /** Shows the loading card although nothing loads. */
  isHeld: boolean;
};

/** One sub-step: its info panel, the action bar with the page's content, and the timeline. */
export const CurrentStep = ({ isHeld, ...inputs }: Props) => {
  const { subStep, run, host } = inputs;
  const { isLandscape } = useWindow();
  const globalRenderKey = useSelector(getGlobalRenderKey);
  const { isPanelOpen, isLeaving, ...controls } = useStepControls(inputs);
  const loadingText = useLoadingText(isPanelOpen);
  const [footerHeight, setFooterHeight] = useState(0);
  // The timeline closes with the step, or "Abort Mission" could turn into another button under the finger.
  const [isTimelineActive, setTimelineActive] = useState(false);
  const page = getCurrentPageSettings(subStep, run);
  const color = getActionButtonColor(subStep, flightOf(run).status === SortieStatus.ABORTED);

  if (!isLeaving && (loadingText || isHeld || !page))
    return <LoadingScreen icon="flag" statusColor={color} text={loadingText ?? 'Loading Mission...'} />;
  if (!page) return null;
  if (isFlightRecordStep(subStep)) return <Review run={run} host={host} />;

  const hasFooter = !skipTimeLine(run.result.status, subStep);
  const waitsForDialog = deviceInfo.os === 'ios' && host.isAbortingMission && !host.isNextModalValidAfterAbortion;
  return (
    <>
      {isLeaving && <LoadingScreen icon="paper-plane" statusColor={color} text="Status Updating..." />}
      <View style={[styles.area, isLandscape && styles.row]}>
        <View style={styles.area}>
          <InfoPanel subStep={subStep} run={run} isPanelOpen={isPanelOpen} />
        </View>
        <View style={isLandscape && styles.half}>
          <ButtonActionStep
            key={String(globalRenderKey)}
            {...controls}
            sliderType={subStep}
            sliderRequired={page.sliderRequired}
            text={page.text}
            activeText={page.activeText}
            aux={page.aux}
            stepCompleted={page.isCompleted}
            content={
              <>
                <UnsentReportButton />
                <StepContent subStep={subStep} run={run} />
              </>
            }
            backgroundColor={color}
            buttonModalVisible={isPanelOpen && !waitsForDialog}
            modalsSuppressed={host.modalsSuppressed}
            footerHeight={hasFooter ? footerHeight : 0}
          />
        </View>
      </View>
      {hasFooter && (
        <View onLayout={({ nativeEvent }) => setFooterHeight(nativeEvent.layout.height)}>
          <StepFooter
            page={page}
            color={color}
            host={host}
            isTimelineActive={isTimelineActive}
            setTimelineActive={setTimelineActive}
          />
        </View>
      )}
    </>
  );
};

const styles = StyleSheet.create({
  area: { flex: 1, justifyContent: 'flex-end', pointerEvents: 'box-none' },
  row: { flexDirection: 'row' },
  half: { width: '50%', alignSelf: 'flex-end' },
});
