import { type RouteProp, useIsFocused, useRoute } from '@react-navigation/native';
import { useEffect, useState } from 'react';
import { useDispatch, useSelector, useStore } from 'react-redux';
import { Container } from '@/components/frame/Container';
import { NavigationBar } from '@/components/frame/NavigationBar';
import { useWindow } from '@/components/hooks/useWindow';
import { stopPlanMissionIsPreparingDraftData } from '@/features/asyncState/actions';
import { getNetworkConnected } from '@/features/device/selectors';
import { CloudOffline } from '@/features/home/components/CloudOffline';
import { SideDrawer } from '@/features/home/components/SideDrawer';
import { changeStatusFilter } from '@/features/missions/actions/list';
import { useBackButton } from '@/navigation/service/hooks';
import { goBack } from '@/navigation/service/navigation';
import type { ScreenParams } from '@/navigation/service/routes';
import { keyboard } from '@/platform/keyboard';
import type { RootState } from '@/store/rootState';
import { updateTimezone } from '../actions/draft';
import { ApprovalCommsSidePanel } from '../components/comms/ApprovalCommsSidePanel';
import { DiscussionBadge } from '../components/comms/DiscussionBadge';
import { FormStateProvider } from '../components/form/formState';
import { NewMissionForm } from '../components/form/NewMissionForm';
import { useLeaving } from '../components/form/useLeaving';
import { PlanMissionCreateErrorModal } from '../components/modals/PlanMissionCreateErrorModal';
import { PlanMissionErrorInCloneModal } from '../components/modals/PlanMissionErrorInCloneModal';
import { PlanMissionIndicators } from '../components/modals/PlanMissionIndicators';
import { PlanMissionResubmitModal } from '../components/modals/PlanMissionResubmitModal';
import { PlanningDetailsUnavailable } from '../components/modals/PlanningDetailsUnavailable';
import {
  getCurrentDraftLockStatus,
  getCurrentPlanningDetails,
  getSelectedMissionWorkflowRequiresApprovalFlag,
  getTimeZoneOfSavedPlan,
} from '../selectors';

const PlanMissionContent = () => {
  const { dispatch, getState } = useStore<RootState>();
  const { params } = useRoute<RouteProp<ScreenParams, 'planMission'>>();
  const hasPlanningDetails = useSelector((state: RootState) => getCurrentPlanningDetails(state) !== null);
  // Runs after the first steps of the form, which set the lock.
  useEffect(() => {
    if (!getCurrentDraftLockStatus(getState())) dispatch(updateTimezone(getTimeZoneOfSavedPlan(getState())));
    dispatch(stopPlanMissionIsPreparingDraftData());
  }, [dispatch, getState]);
  return (
    <>
      <PlanMissionIndicators />
      {hasPlanningDetails ? (
        <NewMissionForm isFromAirspaceCheck={Boolean(params?.isFromAirspaceCheck)} />
      ) : (
        <PlanningDetailsUnavailable onBack={goBack} />
      )}
      <PlanMissionErrorInCloneModal />
      <PlanMissionCreateErrorModal />
      <PlanMissionResubmitModal />
    </>
  );
};

const Screen = () => {
  const dispatch = useDispatch();
  const window = useWindow();
  const isFocused = useIsFocused();
  const isConnected = useSelector(getNetworkConnected);
  const requiresApproval = useSelector(getSelectedMissionWorkflowRequiresApprovalFlag);
  const backArrowHandler = useLeaving();
  const [isDrawerOpen, setDrawerOpen] = useState(false);
  const moveDrawer = (isOpen: boolean) => {
    keyboard.dismiss();
    setDrawerOpen(isOpen);
  };

  useBackButton(() => {
    // A screen on top of this one that does not handle the back button itself is only closed.
    if (!isFocused) goBack();
    else if (isDrawerOpen) moveDrawer(false);
    else backArrowHandler();
    return true;
  });
  useEffect(() => {
    dispatch(changeStatusFilter('DRAFT'));
  }, [dispatch]);

  const right = requiresApproval ? (
    <DiscussionBadge onPress={() => moveDrawer(!isDrawerOpen)} />
  ) : (
    <CloudOffline isVisible={!isConnected} />
  );
  return (
    <Container>
      <NavigationBar window={window} header="Plan Mission" onBack={backArrowHandler} customComponentOnRight={right} />
      <PlanMissionContent />
      <SideDrawer side="right" isOpen={isDrawerOpen} onClose={() => moveDrawer(false)}>
        <ApprovalCommsSidePanel isDrawerOpen={isDrawerOpen} onBack={() => moveDrawer(false)} />
      </SideDrawer>
    </Container>
  );
};

/** The form's state wraps the whole screen, so that Back can store a name that is still being typed. */
export const PlanMission = () => {
  const { params } = useRoute<RouteProp<ScreenParams, 'planMission'>>();
  return (
    <FormStateProvider key={params?.startedAt}>
      <Screen />
    </FormStateProvider>
  );
};
