import { useDispatch, useSelector } from 'react-redux';
import { Logo } from '@/assets/imgs/Logo';
import { HelperModal } from '@/components/modals/HelperModal';
import { appColors } from '@/core/palette';
import { fetchOrvaneReleaseFile, sendDebugReport, updateIsAutoSync, updateUploadingStatus } from '../actions';
import { getIsAutoSync, getUploadingStatus } from '../selectors';
import { DEBUG_REPORT_MODAL_MPA, type OrvaneRelease, UploadingStatus } from '../types';

export type OpenDialog = 'NONE' | 'SIDELOADED_RELEASE_NOTES' | 'DEBUG' | 'SYNC';

type Props = { open: OpenDialog; onClose: () => void; release?: OrvaneRelease };

const LOOK = { icon: <Logo />, themeColor: appColors.brandPrimaryDarker };
const RESULT_TIME = 10000;

const DEBUG_TEXT =
  'The debug report containing your current mission data will be sent to the Aerowynd technical support. It will be handled in accordance with our information security procedures. Do you want to continue?';
const TO_MANUAL = 'To sync missions in manual sync mode, pull to refresh on the mission list.';
const TO_AUTO =
  'Auto sync mode will sync missions on every change of the missions, and on reconnection to the network.';

export const SettingsDialogs = ({ open, onClose, release }: Props) => {
  const dispatch = useDispatch();
  const isAutoSync = useSelector(getIsAutoSync);
  const status = useSelector(getUploadingStatus);
  const result = DEBUG_REPORT_MODAL_MPA[status];

  return (
    <>
      <HelperModal
        {...LOOK}
        isVisible={open === 'SIDELOADED_RELEASE_NOTES'}
        header="Release Notes"
        isMarkDown
        content={{ modalText: `Version: **${release?.version ?? '0'}**\n ${release?.changes ?? ''}` }}
        buttonLeft="Cancel"
        onButtonLeftPress={onClose}
        buttonRight="Upgrade"
        onButtonRightPress={() => {
          if (release) dispatch(fetchOrvaneReleaseFile(release.download));
          onClose();
        }}
      />
      <HelperModal
        {...LOOK}
        isVisible={open === 'DEBUG'}
        header="Send Debug Report?"
        content={{ modalText: DEBUG_TEXT }}
        buttonLeft="No"
        onButtonLeftPress={onClose}
        buttonRight="Yes"
        onButtonRightPress={() => {
          onClose();
          dispatch(sendDebugReport());
        }}
      />
      <HelperModal
        {...LOOK}
        isVisible={open === 'SYNC'}
        header={`Switch to ${isAutoSync ? 'Manual' : 'Auto'} Sync`}
        content={{ modalText: `${isAutoSync ? TO_MANUAL : TO_AUTO} Are you sure?` }}
        buttonLeft="No"
        onButtonLeftPress={onClose}
        buttonRight="Yes"
        onButtonRightPress={() => {
          dispatch(updateIsAutoSync(!isAutoSync));
          onClose();
        }}
      />
      <HelperModal
        {...LOOK}
        isVisible={status !== UploadingStatus.NOT_START}
        header={result.header}
        loadingIndicator
        content={{ modalText: result.text }}
        timeout={RESULT_TIME}
        onTimeout={() => dispatch(updateUploadingStatus(UploadingStatus.NOT_START))}
      />
    </>
  );
};
