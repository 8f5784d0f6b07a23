import type { UnknownAction } from '@reduxjs/toolkit';
import { useContext } from 'react';
import { ScrollView, StyleSheet, Text } from 'react-native';
import { useDispatch } from 'react-redux';
import { ItemButton } from '@/components/buttons/ItemButton';
import { IconFA } from '@/components/icons/IconFA';
import { MixpanelContext } from '@/components/MixpanelProvider';
import { ConnectedAdvancedModal } from '@/components/modals';
import { commonFonts } from '@/components/styles/fonts';
import { genericEventLogging } from '@/core/analytics';
import { MISSION_DETAILS_DOCUMENTATION_PROCESS } from '@/core/constants/analyticsEvents';
import { moderateScale } from '@/core/sizes';
import { getTextColorOnFill } from '@/core/textColour';
import { onAttachFile, onAttachImage } from '@/features/attachments/actions';
import { navigate } from '@/navigation/service/navigation';
import { deviceInfo } from '@/platform/deviceInfo';

/** iOS shows no picker while a dialog is still closing. */
const IOS_PICKER_DELAY = 500;
const FIRST_API_WITHOUT_PHOTO_ROW = 33;

export const useAddNewLogging = () => {
  const { mixpanel } = useContext(MixpanelContext);
  return (action: string) => genericEventLogging(mixpanel, MISSION_DETAILS_DOCUMENTATION_PROCESS, { action });
};

type Props = { isVisible: boolean; color: string; onClose: () => void };

/** Offers the ways to add a photo or a file to the open mission. */
export const AddNewDocumentation = ({ isVisible, color, onClose }: Props) => {
  const dispatch = useDispatch();
  const logAddNewStep = useAddNewLogging();
  const pick = (request: UnknownAction) => {
    if (deviceInfo.os === 'ios') setTimeout(() => dispatch(request), IOS_PICKER_DELAY);
    else dispatch(request);
  };
  const row = (name: string, icon: string, event: string, start: () => void) => (
    <ItemButton
      name={name}
      initialIcon={icon}
      backgroundColor={color}
      onPress={() => {
        logAddNewStep(event);
        onClose();
        start();
      }}
    />
  );

  return (
    <ConnectedAdvancedModal
      isVisible={isVisible}
      header="ADD NEW DOCUMENTATION"
      customerIcon={<IconFA name="paperclip" size={moderateScale(32)} color={getTextColorOnFill(color)} />}
      themeColor={color}
      hideLeftButton
      rightButtonText="DONE"
      onCloseModal={onClose}
    >
      <ScrollView style={styles.list} contentContainerStyle={styles.rows}>
        {row('Take a photo', 'camera', 'take_a_photo', () => navigate('cameraView'))}
        {deviceInfo.apiLevel < FIRST_API_WITHOUT_PHOTO_ROW &&
          row('Add a photo from your device', 'upload', 'attach_a_photo', () => pick(onAttachImage('')))}
        {row('Add a file from your device', 'upload', 'attach_a_file', () => pick(onAttachFile('')))}
        <Text style={styles.note}>We may require additional permissions to access your device's camera and files</Text>
      </ScrollView>
    </ConnectedAdvancedModal>
  );
};

const styles = StyleSheet.create({
  list: { width: '100%' },
  rows: { gap: moderateScale(12), padding: moderateScale(12) },
  note: { ...commonFonts.textRegularDp14Gray2, textAlign: 'center' },
});
