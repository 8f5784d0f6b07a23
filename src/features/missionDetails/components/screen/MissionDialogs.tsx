import { useDispatch, useSelector, useStore } from 'react-redux';
import { ConnectedAdvancedModal } from '@/components/modals';
import { BACK_UP_MODAL_MESSAGE, BACK_UP_MODAL_MESSAGE_IN_DETAILS_VIEW, DRAFT_AGAIN } from '@/core/constants/missions';
import { appColors } from '@/core/palette';
import { getMissionResultsBackupLoading } from '@/features/asyncState/selectors';
import {
  BackupFailure,
  BackupProgress,
  BackupQuestion,
  useGiveUpBackup,
} from '@/features/missionSync/components/backupDialogs';
import { deleteMarkedCopy } from '@/features/missionSync/service/deleteMarkedCopy';
import { initMissionForBackUp, updateMissionForBackUpIsFlying } from '@/features/missions/actions/copies';
import { changeCurrentMissionNotInListFlag } from '@/features/missions/actions/run';
import { isServerId } from '@/features/missions/rules/ids';
import { getCurrentMissionResult } from '@/features/missions/selectors/currentResult';
import { getBackUpError } from '@/features/missions/selectors/results';
import type { Confirmation } from '@/features/missionWorkflow/components/host';
import { backToMissionList } from '@/navigation/service/navigation';
import type { RootState } from '@/store/rootState';
import { getIsBackupAsked, getIsDraftAgain, getIsMissionGone } from '../../selectors';

const AFTER_DELETION = 300;
const stayOpen = () => {};

type ConfirmationProps = { confirmation: Confirmation; onClose: (isLeft: boolean) => void };

export const ConfirmationDialog = ({ confirmation: { title, question, ...buttons }, onClose }: ConfirmationProps) => (
  <ConnectedAdvancedModal isVisible header={title} body={question} {...buttons} onCloseModal={onClose} />
);

const BackupChoice = () => {
  const store = useStore<RootState>();
  const { dispatch } = store;
  const result = useSelector(getCurrentMissionResult);
  const missionId = result?.originalMissionId ?? result?.id;
  const isAsked = useSelector(getIsBackupAsked);
  if (!result || !isAsked || !isServerId(missionId)) return null;
  return (
    <BackupQuestion
      isVisible
      body={result.forBackupMessage || BACK_UP_MODAL_MESSAGE + BACK_UP_MODAL_MESSAGE_IN_DETAILS_VIEW}
      onDelete={() => deleteMarkedCopy(store, missionId, () => setTimeout(backToMissionList, AFTER_DELETION))}
      onBackUp={() => {
        dispatch(updateMissionForBackUpIsFlying(true));
        dispatch(initMissionForBackUp(missionId));
      }}
      onClose={stayOpen}
    />
  );
};

/** Asks or tells the crew about a mission that the server no longer has or accepts. Shows one dialog at a time. */
export const MissionDialogs = () => {
  const dispatch = useDispatch();
  const isGone = useSelector(getIsMissionGone);
  const isDraftAgain = useSelector(getIsDraftAgain);
  const isBackingUp = useSelector(getMissionResultsBackupLoading);
  // The failed backup may be that of another mission.
  const isAsked = useSelector(getIsBackupAsked);
  const hasFailed = Boolean(useSelector(getBackUpError)) && isAsked;
  const giveUpBackup = useGiveUpBackup();
  const giveUp = () => {
    giveUpBackup();
    backToMissionList();
  };

  if (hasFailed)
    return (
      <BackupFailure
        isVisible
        body="Go back to MissionList and pull to refresh then try again later"
        onClose={giveUp}
      />
    );
  if (isBackingUp) return <BackupProgress isVisible onExit={giveUp} />;
  if (!isGone && !isDraftAgain) return <BackupChoice />;
  return (
    <ConnectedAdvancedModal
      themeColor={appColors.brandPrimaryDarker}
      isVisible
      header={isGone ? 'The mission is not available' : DRAFT_AGAIN.title}
      body={isGone ? 'Back to mission list page' : DRAFT_AGAIN.text}
      hideLeftButton
      rightButtonText="OK"
      onRightButtonPress={backToMissionList}
      onCloseModal={() => dispatch(changeCurrentMissionNotInListFlag(false))}
    />
  );
};
