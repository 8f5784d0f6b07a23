import { useDispatch, useSelector } from 'react-redux';
import { ConnectedAdvancedModal } from '@/components/modals';
import { appColors } from '@/core/palette';
import { clearClonedMissions } from '@/features/missions/actions/copies';
import { getClonedMissions } from '@/features/missions/selectors/results';
import { updateGeneralMissionDetails } from '../../actions/draft';
import { PlanMissionTitles } from '../../types';

export const PlanMissionErrorInCloneModal = () => {
  const dispatch = useDispatch();
  const failed = useSelector(getClonedMissions).find(({ error }) => error);
  if (!failed) return null;
  return (
    <ConnectedAdvancedModal
      isVisible
      header="Error in cloning the selected workflow"
      body="Kindly select a workflow manually"
      themeColor={appColors.missionPlanning.activeIconColor}
      hideLeftButton
      rightButtonText="OK"
      onCloseModal={() => {
        dispatch(updateGeneralMissionDetails(PlanMissionTitles.TITLE_WORKFLOW, null));
        dispatch(clearClonedMissions([failed.id]));
      }}
    />
  );
};
