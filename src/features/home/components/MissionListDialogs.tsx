import { useIsFocused } from '@react-navigation/native';
import { useDispatch, useSelector, useStore } from 'react-redux';
import { ConnectedAdvancedModal } from '@/components/modals';
import { BACK_UP_MODAL_MESSAGE, CLONING_MISSION_LIMIT, CLONING_MISSION_PROMPT_TEXT } from '@/core/constants/missions';
import { appColors } from '@/core/palette';
import { getMissionResultsBackupLoading } from '@/features/asyncState/selectors';
import { clearPostLoginFailingFlag } from '@/features/login/actions';
import { getPostLoginFailingFlag } from '@/features/login/selectors';
import {
  BackupFailure,
  BackupProgress,
  BackupQuestion,
  useGiveUpBackup,
} from '@/features/missionSync/components/backupDialogs';
import { deleteMarkedCopy } from '@/features/missionSync/service/deleteMarkedCopy';
import { initMissionForBackUp, updateMissionForBackUpIsFlying } from '@/features/missions/actions/copies';
import { getBackUpError, getClonedMissions, getMissionResultList } from '@/features/missions/selectors/results';
import type { RootState } from '@/store/rootState';

const theme = { themeColor: appColors.brandPrimaryDarker };
const stayOpen = () => {};

const PostLoginFailure = () => {
  const dispatch = useDispatch();
  return (
    <ConnectedAdvancedModal
      {...theme}
      isVisible={useSelector(getPostLoginFailingFlag)}
      header="Loading Error"
      body="Please try again"
      hideLeftButton
      rightButtonText="OK"
      onCloseModal={() => dispatch(clearPostLoginFailingFlag())}
    />
  );
};

const Cloning = () => {
  const cloning = useSelector(getClonedMissions).filter(({ isCloningMission }) => isCloningMission);
  return (
    <ConnectedAdvancedModal
      {...theme}
      isVisible={cloning.length > CLONING_MISSION_LIMIT}
      header="Cloning Missions"
      body={CLONING_MISSION_PROMPT_TEXT}
      hideLeftButton
      rightButtonText="Loading data..."
      onCloseModal={stayOpen}
    />
  );
};

type BackupProps = {
  /** Server id of the mission that can no longer be synced. */
  originalMissionId?: number;
  onDone: () => void;
};

const Backup = ({ originalMissionId, onDone }: BackupProps) => {
  const store = useStore<RootState>();
  const { dispatch } = store;
  const isFocused = useIsFocused();
  const isRunning = useSelector(getMissionResultsBackupLoading);
  const hasFailed = Boolean(useSelector(getBackUpError));
  // The server may accept the mission again while this question is open.
  const marked = useSelector((state: RootState) =>
    getMissionResultList(state).find((result) => result.forBackup && result.originalMissionId === originalMissionId),
  );

  const backUp = () => {
    dispatch(updateMissionForBackUpIsFlying(false));
    if (originalMissionId !== undefined) dispatch(initMissionForBackUp(originalMissionId));
  };
  const giveUp = useGiveUpBackup();

  // While a mission's screen covers the list, that screen shows the state of the backup itself.
  if (!isFocused) return null;
  return (
    <>
      <BackupQuestion
        isVisible={originalMissionId !== undefined && marked !== undefined}
        body={marked?.forBackupMessage || BACK_UP_MODAL_MESSAGE}
        onDelete={() => marked && deleteMarkedCopy(store, marked.id)}
        onBackUp={backUp}
        onClose={onDone}
      />
      <BackupProgress isVisible={isRunning} onExit={giveUp} />
      <BackupFailure
        isVisible={hasFailed}
        body="Pull to refresh on the screen and try again later"
        onOk={giveUp}
        onClose={onDone}
      />
    </>
  );
};

export const MissionListDialogs = (backup: BackupProps) => (
  <>
    <PostLoginFailure />
    <Backup {...backup} />
    <Cloning />
  </>
);
