import { useDispatch, useSelector } from 'react-redux';
import { ConnectedAdvancedModal } from '@/components/modals';
import { appColors } from '@/core/palette';
import { getPlanMissionResubmitLoading, getPlanMissionStatus } from '@/features/asyncState/selectors';
import { cancelMissionApprovalsResubmit, initiateMissionApprovalsResubmit } from '../../actions/saving';
import { getMissionApprovalsRequireResubmit } from '../../selectors';

export const PlanMissionResubmitModal = () => {
  const dispatch = useDispatch();
  const [waiting] = Object.values(useSelector(getMissionApprovalsRequireResubmit) ?? {});
  const isSubmitting = useSelector(getPlanMissionResubmitLoading);
  const isFirstAttempt = useSelector(getPlanMissionStatus).saving && !isSubmitting;
  return (
    <ConnectedAdvancedModal
      isVisible={Boolean(waiting?.resubmit.length) && !isFirstAttempt}
      header={isSubmitting ? 'Mission Approvals' : 'There are approvals that still need to be resubmitted'}
      body={isSubmitting ? 'Submitting...' : 'You may opt in and use the Tamsell to process them instead'}
      themeColor={appColors.missionPlanning.activeIconColor}
      leftButtonText="Cancel"
      rightButtonText="Resubmit"
      rightButtonDisabled={isSubmitting}
      onCloseModal={(isLeft) =>
        dispatch(isLeft ? cancelMissionApprovalsResubmit() : initiateMissionApprovalsResubmit())
      }
    />
  );
};
