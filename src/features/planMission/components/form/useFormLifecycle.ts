import { useEffect, useEffectEvent, useRef } from 'react';
import { useSelector, useStore } from 'react-redux';
import { updateAirspaceErrorMessage } from '@/features/airspace/actions';
import { getCurrentMissionLatestApprovalStatus } from '@/features/missions/selectors/currentMission';
import { getPlanningMissionId } from '@/features/notices/selectors';
import { alerts } from '@/platform/alerts';
import type { RootState } from '@/store/rootState';
import {
  clearMissionStartedInOrvane,
  setFlyGateDiagnostics,
  updateSubmittedDraftMissionLockStatus,
} from '../../actions/draft';
import { updateSyncingInMissionPlanning } from '../../actions/saving';
import { opensLocked } from '../../rules/form/footer';
import { getCurrentDraftLockStatus, getNewMissionCrew } from '../../selectors';
import { getFlyGate } from '../../selectors/flyGate';
import { useMissionCreationError } from '../modals/useMissionCreationError';
import { toOwnStore } from './editing';
import {
  getNeedsFreshPlace,
  getPlaceToTakeOver,
  lockSubmitted,
  maybeUpdateMissionLocation,
  openForm,
  setUserAsRpic,
  takeOverFreshPlace,
} from './openForm';
import { usePlanQuestions } from './usePlanQuestions';

/** Everything that the form does by itself when it opens, while it is open and when it closes. */
export const useFormLifecycle = (isFromAirspaceCheck: boolean) => {
  const store = useStore<RootState>();
  const { dispatch } = store;

  const open = useEffectEvent(() => openForm(store, isFromAirspaceCheck));
  useEffect(() => {
    open();
    return () => {
      dispatch(updateSubmittedDraftMissionLockStatus(false));
      dispatch(updateAirspaceErrorMessage(null));
      dispatch(updateSyncingInMissionPlanning(false));
      dispatch(clearMissionStartedInOrvane());
    };
  }, [dispatch]);

  // Others may submit, review or decide on the draft while its form is open.
  const approvalStatus = useSelector(getCurrentMissionLatestApprovalStatus);
  useEffect(() => {
    if (opensLocked(approvalStatus) !== getCurrentDraftLockStatus(store.getState())) lockSubmitted(store);
  }, [store, approvalStatus]);

  // A plan that was started over has no crew, and one that was unlocked may lack its pilot in command.
  const hasCrew = useSelector((state: RootState) => getNewMissionCrew(state).length > 0);
  const isLocked = useSelector(getCurrentDraftLockStatus);
  const wasLocked = useRef(false);
  useEffect(() => {
    const isLockedNow = getCurrentDraftLockStatus(store.getState());
    if (!isLockedNow && (!hasCrew || wasLocked.current)) setUserAsRpic(toOwnStore(store));
    wasLocked.current = isLocked;
  }, [store, hasCrew, isLocked]);

  const place = useSelector(getPlaceToTakeOver);
  useEffect(() => {
    if (place) maybeUpdateMissionLocation(toOwnStore(store));
  }, [store, place]);
  const needsFreshPlace = useSelector(getNeedsFreshPlace);
  useEffect(() => {
    if (needsFreshPlace) takeOverFreshPlace(toOwnStore(store));
  }, [store, needsFreshPlace]);

  usePlanQuestions();

  const gate = useSelector(getFlyGate);
  const missionId = useSelector(getPlanningMissionId) ?? undefined;
  useEffect(() => {
    dispatch(setFlyGateDiagnostics({ missionId, evaluatedAt: new Date().toISOString(), ...gate }));
  }, [dispatch, missionId, gate]);

  const { error, dismiss } = useMissionCreationError();
  const isFormError = Boolean(error?.isNotNullCode);
  const tellFormError = useEffectEvent(() =>
    alerts.show("Error in Mission's Form", 'Please update workflow and try again.', [{ text: 'OK', onPress: dismiss }]),
  );
  useEffect(() => {
    if (isFormError) tellFormError();
  }, [isFormError]);
};
