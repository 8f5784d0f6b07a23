import { ScrollView, StyleSheet, Text } from 'react-native';
import { ItemButton } from '@/components/buttons/ItemButton';
import { IconFA } from '@/components/icons/IconFA';
import { ConnectedAdvancedModal } from '@/components/modals/AdvancedModal';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getTextColorOnFill } from '@/core/textColour';
import { deviceInfo } from '@/platform/deviceInfo';

const FIRST_API_WITHOUT_PHOTO_ROW = 33;

type Props = {
  isVisible: boolean;
  header: string;
  stepThemeColor: string;
  onRequestClose: () => void;
  onTakingPhoto: () => void;
  onAttachImage: () => void;
  onAttachFile: () => void;
};

const Choice = ({ name, icon, onPress }: { name: string; icon: string; onPress: () => void }) => (
  <ItemButton name={name} initialIcon={icon} backgroundColor={appColors.defaultRefreshIconColor} onPress={onPress} />
);

/**
 * Offers the ways to add a file. The parent has to hide it after each choice, because it would cover the camera and,
 * on iOS, the file pickers.
 */
export const AttachFileModal = ({ isVisible, header, stepThemeColor, onRequestClose, ...choices }: Props) => (
  <ConnectedAdvancedModal
    isVisible={isVisible}
    header={header}
    themeColor={stepThemeColor}
    customerIcon={
      <IconFA type="Entypo" name="attachment" size={moderateScale(25)} color={getTextColorOnFill(stepThemeColor)} />
    }
    hideLeftButton
    rightButtonText="DONE"
    onCloseModal={() => onRequestClose()}
    style={styles.dialog}
  >
    <ScrollView
      nestedScrollEnabled
      showsVerticalScrollIndicator={false}
      style={styles.list}
      contentContainerStyle={styles.choices}
    >
      <Choice name="Take a photo" icon="camera" onPress={choices.onTakingPhoto} />
      {deviceInfo.apiLevel < FIRST_API_WITHOUT_PHOTO_ROW && (
        <Choice name="Add a photo from your device" icon="upload" onPress={choices.onAttachImage} />
      )}
      <Choice name="Add a file from your device" icon="upload" onPress={choices.onAttachFile} />
      <Text style={styles.hint}>We may require additional permissions to access your device's camera and files</Text>
    </ScrollView>
  </ConnectedAdvancedModal>
);

const styles = StyleSheet.create({
  dialog: { height: moderateScale(460), maxHeight: '100%' },
  list: { width: '100%' },
  choices: { alignItems: 'center', gap: moderateScale(10), padding: moderateScale(10) },
  hint: { ...commonFonts.textRegularDp14Default, textAlign: 'center' },
});
