import { useDispatch, useSelector } from 'react-redux';
import { useIsSettled } from '@/components/hooks/useIsSettled';
import { ConnectedAdvancedModal } from '@/components/modals';
import { BACK_UP_MODAL_TITLE } from '@/core/constants/missions';
import { appColors } from '@/core/palette';
import { stopMissionResultsBackupLoading } from '@/features/asyncState/actions';
import { getIsCrewAsked } from '@/features/asyncState/selectors';
import { updateMissionForBackUpError } from '@/features/missions/actions/copies';

type Shown = { isVisible: boolean; body: string; onClose: () => void };

/** Asks whether to delete or to back up a mission that the server no longer accepts. */
export const BackupQuestion = (props: Shown & { onDelete: () => void; onBackUp: () => void }) => {
  const isVisible = !useSelector(getIsCrewAsked) && props.isVisible;
  // The question may replace another one just as the user taps a button, so "Delete" has to wait a moment.
  const isSettled = useIsSettled(String(isVisible));
  return (
    <ConnectedAdvancedModal
      themeColor={appColors.brandPrimaryDarker}
      isVisible={isVisible}
      header={BACK_UP_MODAL_TITLE}
      body={props.body}
      leftButtonText="Delete"
      onLeftButtonPress={() => isSettled && props.onDelete()}
      rightButtonText="Back Up"
      onRightButtonPress={props.onBackUp}
      onCloseModal={props.onClose}
    />
  );
};

export const BackupProgress = ({ isVisible, onExit }: { isVisible: boolean; onExit: () => void }) => (
  <ConnectedAdvancedModal
    themeColor={appColors.gray2}
    isVisible={isVisible}
    header="Creating a backup for this mission"
    body={
      'Please wait and kindly make sure you are connected to the internet.\n\nIn case of stuck, press exit and pull to resync.'
    }
    hideLeftButton
    rightButtonText="Exit"
    onCloseModal={onExit}
  />
);

export const BackupFailure = ({ isVisible, body, onOk, onClose }: Shown & { onOk?: () => void }) => (
  <ConnectedAdvancedModal
    themeColor={appColors.brandPrimaryDarker}
    isVisible={isVisible}
    header="Error in creating a backup for this mission"
    body={body}
    hideLeftButton
    rightButtonText="OK"
    onRightButtonPress={onOk}
    onCloseModal={onClose}
  />
);

/** Returns a function that closes `BackupProgress` and `BackupFailure`. */
export const useGiveUpBackup = () => {
  const dispatch = useDispatch();
  return () => {
    dispatch(updateMissionForBackUpError(null));
    dispatch(stopMissionResultsBackupLoading());
  };
};
