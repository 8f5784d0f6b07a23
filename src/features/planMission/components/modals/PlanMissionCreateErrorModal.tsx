import { ConnectedAdvancedModal } from '@/components/modals';
import { appColors } from '@/core/palette';
import { buildErrorBody } from '../../rules/creationError';
import { useMissionCreationError } from './useMissionCreationError';

export const PlanMissionCreateErrorModal = () => {
  const { error, dismiss } = useMissionCreationError();
  if (!error || error.isNotNullCode) return null;
  return (
    <ConnectedAdvancedModal
      isVisible
      header={error.isUnanswered ? 'No Reply from the Server' : 'Mission could not be started'}
      body={buildErrorBody(error)}
      themeColor={appColors.missionPlanning.activeIconColor}
      hideLeftButton
      rightButtonText="OK"
      onCloseModal={dismiss}
    />
  );
};
