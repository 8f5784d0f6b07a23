import { useIsFocused } from '@react-navigation/native';
import { useState } from 'react';
import { ScrollView, StyleSheet, Text } from 'react-native';
import { useDispatch, useSelector, useStore } from 'react-redux';
import { useIsSettled } from '@/components/hooks/useIsSettled';
import { ConnectedAdvancedModal } from '@/components/modals';
import type { DialogProps } from '@/components/modals/Dialog';
import { commonFonts } from '@/components/styles/fonts';
import {
  BACK_UP_MODAL_MESSAGE,
  BACK_UP_MODAL_MESSAGE_IN_DETAILS_VIEW,
  BACK_UP_MODAL_TITLE,
} from '@/core/constants/missions';
import { isServerRegisteredId } from '@/core/ids';
import { moderateScale } from '@/core/sizes';
import { stopInstantMissionLoading } from '@/features/asyncState/actions';
import { getIsCrewAsked, getMissionResultsBackupLoading } from '@/features/asyncState/selectors';
import { getNetworkConnected } from '@/features/device/selectors';
import { BackupFailure, useGiveUpBackup } from '@/features/missionSync/components/backupDialogs';
import { deleteMarkedCopy } from '@/features/missionSync/service/deleteMarkedCopy';
import { initMissionForBackUp, updateMissionForBackUpIsFlying } from '@/features/missions/actions/copies';
import { isOnlyChanged } from '@/features/missions/rules/merge/serversCopy';
import { hasMissionEnded } from '@/features/missions/rules/status';
import { getMissionById, getPullRefreshStatus } from '@/features/missions/selectors/list';
import { getBackUpError, getInstantMissionResult } from '@/features/missions/selectors/results';
import { type MissionId, type MissionResult, MissionStatus } from '@/features/missions/types';
import type { RootState } from '@/store/rootState';
import * as actions from '../../actions';
import { getInstantMissionError, getMarkedInstantMissions } from '../../selectors';
import type { InstantMissionResult } from '../../types';
import { DialogIcon, OutlinedButton } from '../parts';
import { GAP, THEME } from '../styles';

const stayOpen = () => {};
const toAlreadyText = (status: MissionStatus) => `Instant Mission Already ${status} On The Server`;

const Message = ({ text }: { text: string }) => (
  <ScrollView contentContainerStyle={styles.message}>
    <Text style={styles.text}>{text}</Text>
  </ScrollView>
);

const MissionDetails = ({ text, ...buttons }: { text: string } & Partial<DialogProps>) => (
  <ConnectedAdvancedModal
    isVisible
    header="Mission Details"
    customerIcon={<DialogIcon name="plane" />}
    themeColor={THEME}
    hideLeftButton={!buttons.leftButtonText}
    onCloseModal={stayOpen}
    style={styles.dialog}
    {...buttons}
  >
    <Message text={text} />
  </ConnectedAdvancedModal>
);

type UnableToSyncProps = {
  /** The running mission, or another copy that the server no longer accepts. */
  copy: MissionResult;
  isRunning: boolean;
  /** Closes the question until the next refresh. */
  onPutOff: () => void;
};

const UnableToSync = ({ copy, isRunning, onPutOff }: UnableToSyncProps) => {
  const store = useStore<RootState>();
  const { dispatch } = store;
  const isBackingUp = useSelector(getMissionResultsBackupLoading);
  const mission = useSelector((state: RootState) => getMissionById(state, copy.id));
  const originalId = copy.originalMissionId ?? copy.id;
  // This question may appear just as the crew taps on another one. Such a tap must not delete anything.
  const isSettled = useIsSettled('');
  const isInTheAir = isRunning && copy.status === MissionStatus.FLYING;

  const close = () => {
    if (isRunning) dispatch(actions.completeAndWipeInstantMission(copy.id, true));
  };
  const backUp = () => {
    const isUnderWay = !hasMissionEnded(copy.status);
    // The crew continues in the backup, at the step that this copy has reached.
    if (isUnderWay && !isRunning) dispatch(actions.updateInstantMissionBasedOnStatus(copy.id));
    dispatch(updateMissionForBackUpIsFlying(isRunning || isUnderWay));
    if (isServerRegisteredId(originalId)) dispatch(initMissionForBackUp(originalId));
  };
  const goBack = () => {
    close();
    onPutOff();
  };

  return (
    <ConnectedAdvancedModal
      isVisible
      header={BACK_UP_MODAL_TITLE}
      body={copy.forBackupMessage || BACK_UP_MODAL_MESSAGE + BACK_UP_MODAL_MESSAGE_IN_DETAILS_VIEW}
      themeColor={THEME}
      loading={isBackingUp}
      leftButtonText="Delete"
      onLeftButtonPress={() => isSettled && deleteMarkedCopy(store, originalId, close)}
      rightButtonText="Back Up"
      onRightButtonPress={backUp}
      onCloseModal={stayOpen}
    >
      <Message text={copy.forDelete ? toAlreadyText(mission?.status ?? copy.status) : (mission?.name ?? '')} />
      {isInTheAir ? (
        // A flight can always be ended, even before the crew has decided.
        <OutlinedButton
          title="Finish Flying"
          onPress={() => dispatch(actions.finishFlyingInstantMission(copy.id))}
          style={styles.third}
        />
      ) : (
        <OutlinedButton title="Back To Start" onPress={goBack} style={styles.third} />
      )}
    </ConnectedAdvancedModal>
  );
};

const Conflicts = ({ running }: { running: InstantMissionResult }) => {
  const dispatch = useDispatch();
  // The running mission has the device's own status, the list record the server's last one.
  const status = useSelector((state: RootState) => getMissionById(state, running.id)?.status) ?? running.status;
  const withdraw = { takenOver: false, landingTime: undefined };
  return (
    <>
      {running.forDelete && !running.forBackup && (
        <MissionDetails
          text={toAlreadyText(status)}
          rightButtonText="Back To Start"
          onRightButtonPress={() => dispatch(actions.completeAndWipeInstantMission(running.id))}
        />
      )}
      {running.takenOver && (
        <MissionDetails
          text="Another device is running this mission. Take it over to continue on this device."
          leftButtonText="Cancel"
          onLeftButtonPress={() => dispatch(actions.updateSetupInstantMission({ ...running, ...withdraw }))}
          rightButtonText="Take Over"
          onRightButtonPress={() => dispatch(actions.takeOverInstantMission())}
        />
      )}
    </>
  );
};

/**
 * Whether the question about a backup waits for the landing. As long as the server still accepts the landing, it is
 * sent first: otherwise the mission would stay in flight there.
 */
const getIsLandedFirst = (state: RootState): boolean => {
  const running = getInstantMissionResult(state);
  const mission = getMissionById(state, running?.id);
  return Boolean(mission && running?.status === MissionStatus.FLYING && isOnlyChanged(mission, running));
};

/**
 * The copy for which the crew has to decide about a backup: the running mission or else the first that waits. A
 * question that was put off comes back with the next refresh.
 */
const useMarkedCopy = () => {
  const running = useSelector(getInstantMissionResult);
  const marked = useSelector(getMarkedInstantMissions);
  const isLandedFirst = useSelector(getIsLandedFirst);
  const isConnected = useSelector(getNetworkConnected);
  const isRefreshing = useSelector(getPullRefreshStatus);
  const isFocused = useIsFocused();
  const [putOff, setPutOff] = useState<MissionId[]>([]);
  if (isRefreshing && putOff.length > 0) setPutOff([]);

  // Ask only with a connection, because "Back Up" needs one.
  const waiting = isConnected && isFocused ? marked.find(({ id }) => !putOff.includes(id)) : undefined;
  const copy = running ? (running.forBackup && !isLandedFirst ? running : undefined) : waiting;
  return copy && { copy, isRunning: copy === running, onPutOff: () => setPutOff([...putOff, copy.id]) };
};

/**
 * Each dialog stays until the state that opened it changes. All are hidden while the sync asks the crew a question.
 */
export const InstantMissionModals = () => {
  const dispatch = useDispatch();
  const error = useSelector(getInstantMissionError);
  const running = useSelector(getInstantMissionResult);
  const marked = useMarkedCopy();
  const isAskedElse = useSelector(getIsCrewAsked);
  const hasBackupFailed = Boolean(useSelector(getBackUpError));
  const giveUpBackup = useGiveUpBackup();
  const close = () => {
    dispatch(stopInstantMissionLoading());
    dispatch(actions.updateInstantMissionDetailsError(null));
  };
  if (isAskedElse) return null;
  return (
    <>
      {error ? <MissionDetails text={error} rightButtonText="Close" onRightButtonPress={close} /> : null}
      {running && <Conflicts running={running} />}
      {marked && !hasBackupFailed && <UnableToSync key={marked.copy.id} {...marked} />}
      {marked && <BackupFailure isVisible={hasBackupFailed} body="Please try again later" onClose={giveUpBackup} />}
    </>
  );
};

const styles = StyleSheet.create({
  dialog: { height: moderateScale(340) },
  third: { alignSelf: 'stretch', height: moderateScale(50), marginHorizontal: moderateScale(8) },
  message: { flexGrow: 1, justifyContent: 'center', padding: 2 * GAP },
  text: { ...commonFonts.textRegularDp16Black, textAlign: 'center' },
});
