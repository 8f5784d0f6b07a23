import type { UnknownAction } from '@reduxjs/toolkit';
import { useContext } from 'react';
import { useDispatch } from 'react-redux';
import { MixpanelContext } from '@/components/MixpanelProvider';
import { genericEventLogging } from '@/core/analytics';
import { MISSION_DETAILS_DOCUMENTATION_PROCESS } from '@/core/constants/analyticsEvents';
import { onAttachFile, onAttachImage } from '@/features/attachments/actions';
import { AttachFileModal } from '@/features/attachments/components/AttachFileModal';
import { afterDialog } from '@/features/attachments/components/afterDialog';
import { navigate } from '@/navigation/service/navigation';

export const useAddNewLogging = () => {
  const { mixpanel } = useContext(MixpanelContext);
  return (action: string) => genericEventLogging(mixpanel, MISSION_DETAILS_DOCUMENTATION_PROCESS, { action });
};

type Props = { isVisible: boolean; color: string; onClose: () => void };

/** Offers the ways to add a photo or a file to the open mission. */
export const AddNewDocumentation = ({ isVisible, color, onClose }: Props) => {
  const dispatch = useDispatch();
  const logAddNewStep = useAddNewLogging();
  const pick = (request: UnknownAction) => afterDialog(() => dispatch(request));
  const choice = (event: string, start: () => void) => () => {
    logAddNewStep(event);
    onClose();
    start();
  };

  return (
    <AttachFileModal
      isVisible={isVisible}
      header="ADD NEW DOCUMENTATION"
      stepThemeColor={color}
      onRequestClose={onClose}
      onTakingPhoto={choice('take_a_photo', () => navigate('cameraView'))}
      onAttachImage={choice('attach_a_photo', () => pick(onAttachImage('')))}
      onAttachFile={choice('attach_a_file', () => pick(onAttachFile('')))}
    />
  );
};
