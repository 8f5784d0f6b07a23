import { ScrollView, StyleSheet, Text } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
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
import { getMissionResultsBackupLoading } from '@/features/asyncState/selectors';
import {
  deleteUnableToSyncMission,
  initMissionForBackUp,
  updateMissionForBackUpIsFlying,
} from '@/features/missions/actions/copies';
import { getMissionById } from '@/features/missions/selectors/list';
import { getInstantMissionResult } from '@/features/missions/selectors/results';
import type { RootState } from '@/store/rootState';
import * as actions from '../../actions';
import { getInstantMissionError } from '../../selectors';
import type { InstantMissionResult } from '../../types';
import { DialogIcon } from '../parts';
import { GAP, THEME } from '../styles';

const stayOpen = () => {};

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

const Conflicts = ({ running }: { running: InstantMissionResult }) => {
  const dispatch = useDispatch();
  const isBackingUp = useSelector(getMissionResultsBackupLoading);
  // The running mission keeps the status that it has on the device; the list holds what the server said last.
  const status = useSelector((state: RootState) => getMissionById(state, running.id)?.status) ?? running.status;
  const already = `Instant Mission Already ${status} On The Server`;
  const originalId = running.originalMissionId ?? running.id;

  const remove = () => {
    if (isServerRegisteredId(originalId)) dispatch(deleteUnableToSyncMission(originalId));
    dispatch(actions.updateSetupInstantMission());
    dispatch(actions.updateInstantMissionDetailsError(null));
  };
  const backUp = () => {
    dispatch(updateMissionForBackUpIsFlying(true));
    if (isServerRegisteredId(originalId)) dispatch(initMissionForBackUp(originalId));
  };

  return (
    <>
      {running.forDelete && (
        <MissionDetails
          text={already}
          rightButtonText="Back To Start"
          onRightButtonPress={() => dispatch(actions.completeAndWipeInstantMission(running.id))}
        />
      )}
      <ConnectedAdvancedModal
        // Opened anew with the one above, so that the way to keep the crew's work lies on top.
        key={String(running.forDelete)}
        isVisible={Boolean(running.forBackup)}
        header={BACK_UP_MODAL_TITLE}
        body={running.forBackupMessage ?? BACK_UP_MODAL_MESSAGE + BACK_UP_MODAL_MESSAGE_IN_DETAILS_VIEW}
        themeColor={THEME}
        style={running.forBackupMessage === '' && styles.dialog}
        loading={isBackingUp}
        leftButtonText="Delete"
        onLeftButtonPress={remove}
        rightButtonText="Back Up"
        onRightButtonPress={backUp}
        onCloseModal={stayOpen}
      >
        {running.forDelete && <Message text={already} />}
      </ConnectedAdvancedModal>
      {running.takenOver && (
        <MissionDetails
          text="Another device is running this mission. Take it over to continue on this device."
          leftButtonText="Cancel"
          onLeftButtonPress={() => dispatch(actions.updateSetupInstantMission({ ...running, takenOver: false }))}
          rightButtonText="Take Over"
          onRightButtonPress={() => dispatch(actions.takeOverInstantMission())}
        />
      )}
    </>
  );
};

/** Each dialog stays until the state that raised it changes. */
export const InstantMissionModals = () => {
  const dispatch = useDispatch();
  const error = useSelector(getInstantMissionError);
  const running = useSelector(getInstantMissionResult);
  const close = () => {
    dispatch(stopInstantMissionLoading());
    dispatch(actions.updateInstantMissionDetailsError(null));
  };
  return (
    <>
      {error ? <MissionDetails text={error} rightButtonText="Close" onRightButtonPress={close} /> : null}
      {running && <Conflicts running={running} />}
    </>
  );
};

const styles = StyleSheet.create({
  dialog: { height: moderateScale(340) },
  message: { flexGrow: 1, justifyContent: 'center', padding: 2 * GAP },
  text: { ...commonFonts.textRegularDp16Black, textAlign: 'center' },
});
