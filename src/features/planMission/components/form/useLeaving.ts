import { useEffect, useRef } from 'react';
import { useSelector, useStore } from 'react-redux';
import { getPlanMissionStatus } from '@/features/asyncState/selectors';
import { clearMissingMission } from '@/features/missions/actions/copies';
import { getCurrentMissionLatestApprovalStatus } from '@/features/missions/selectors/currentMission';
import { getSelectedOrg } from '@/features/missions/selectors/list';
import { getMissionResultById } from '@/features/missions/selectors/results';
import { goBack } from '@/navigation/service/navigation';
import { alerts } from '@/platform/alerts';
import { keyboard } from '@/platform/keyboard';
import type { RootState } from '@/store/rootState';
import { clearOrgRegisterStatuses } from '../../actions/registers';
import { initiateSaveDraftToMissionResult } from '../../actions/saving';
import { getBackStep } from '../../rules/form/footer';
import { getCurrentDraftLockStatus, getCurrentPlanningDetails, getNewMissionDetails } from '../../selectors';

/** Milliseconds before the screen closes. The draft is then in the mission list by the time the list is shown. */
const LEAVE_DELAY = 200;

const HELD_BACK = 'New changes will not be saved. Those that are kept on this device stay there, and are not sent.';

/** Returns the handler of the back button. */
export const useLeaving = () => {
  const { dispatch, getState } = useStore<RootState>();
  const leaving = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(leaving.current), []);

  // Clears the register statuses only once the screen has closed: without them the gate would let a blocked pilot fly.
  const organisationId = useSelector(getSelectedOrg);
  useEffect(
    () => () => {
      if (typeof organisationId === 'number') dispatch(clearOrgRegisterStatuses(organisationId));
    },
    [dispatch, organisationId],
  );

  const leave = () => {
    leaving.current = undefined;
    dispatch(clearMissingMission());
    goBack();
  };
  const saveAndLeave = () => {
    dispatch(initiateSaveDraftToMissionResult(true));
    leaving.current = setTimeout(leave, LEAVE_DELAY);
  };

  return () => {
    if (leaving.current) return;
    keyboard.dismiss();
    const state = getState();
    const held = getMissionResultById(state, getNewMissionDetails(state).missionId);
    const areEditsHeldBack = Boolean(held?.submittedElsewhere);
    const step = getBackStep({
      hasPlanningDetails: getCurrentPlanningDetails(state) !== null,
      isSaving: getPlanMissionStatus(state).saving,
      isLocked: getCurrentDraftLockStatus(state),
      status: getCurrentMissionLatestApprovalStatus(state),
      areEditsHeldBack,
    });
    if (step === 'leave') leave();
    if (step === 'save') saveAndLeave();
    if (step === 'ask')
      alerts.show('Mission Planning Not Saved', areEditsHeldBack ? HELD_BACK : 'Changes will not be saved.', [
        { text: 'Leave', onPress: leave },
        { text: 'Save', onPress: saveAndLeave },
      ]);
  };
};
