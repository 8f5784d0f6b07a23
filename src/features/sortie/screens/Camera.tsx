import { useState } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { TouchableOpacity } from '@/components/buttons/presses';
import { Container } from '@/components/frame/Container';
import { useWindow } from '@/components/hooks/useWindow';
import { IconBase } from '@/components/icons/IconBase';
import { commonFonts } from '@/components/styles/fonts';
import { flex } from '@/components/styles/layout';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getTextColorOnFill } from '@/core/textColour';
import { CaptureImage } from '@/features/attachments/components/CaptureImage';
import { GalleryRoll } from '@/features/attachments/components/GalleryRoll';
import { getCurrentMissionSubStep } from '@/features/missions/selectors/currentResult';
import { goBack } from '@/navigation/service/navigation';
import { alerts } from '@/platform/alerts';
import { addInsurancePhoto, cancelInsuranceSetup, completeInsuranceSetup, deleteInsurancePhoto } from '../actions';
import { InsuranceBox } from '../components/insurance/InsuranceBox';
import { getActionButtonColor } from '../rules/flightRecordStep';
import { getInsuranceSetup } from '../selectors/insurance';
import type { InsurancePhoto } from '../types';

/** Insures one flight. The pilot takes photos of the RPA before it. */
export const Camera = () => {
  const dispatch = useDispatch();
  const { height } = useWindow();
  const { photos, missionId, sortieNumber = 0, sortieUnsavedId, policy } = useSelector(getInsuranceSetup);
  const subStep = useSelector(getCurrentMissionSubStep);
  const [isCameraActive, setCameraActive] = useState(false);
  const [previewUri, setPreviewUri] = useState<string | null>(null);

  const closeCamera = () => {
    setCameraActive(false);
    setPreviewUri(null);
  };
  const askToDelete = ({ uri }: InsurancePhoto) =>
    alerts.show('Photo will be deleted', 'Do you want to continue?', [
      { text: 'Cancel', style: 'cancel' },
      { text: 'Yes', onPress: () => dispatch(deleteInsurancePhoto(uri)) },
    ]);
  const cancel = () => {
    dispatch(cancelInsuranceSetup());
    goBack();
  };
  const goOn = () => {
    if (previewUri) {
      dispatch(addInsurancePhoto({ uri: previewUri }));
      closeCamera();
      return;
    }
    if (missionId !== undefined) dispatch(completeInsuranceSetup(missionId, sortieNumber, sortieUnsavedId, policy?.id));
    goBack();
  };

  const isReady = isCameraActive ? Boolean(previewUri) : photos.length > 0;
  const fill = isReady ? appColors.rtfColor : appColors.screenBackgroundColor;
  return (
    <Container safeAreaContentColor={appColors.gray6}>
      {isCameraActive ? (
        <View style={flex.flex_1}>
          <CaptureImage color={getActionButtonColor(subStep)} onPhoto={setPreviewUri} onCancel={closeCamera} />
        </View>
      ) : (
        <ScrollView contentContainerStyle={styles.content}>
          {photos.length > 0 && (
            <View style={{ height: Math.max(height / 5, moderateScale(120)) }}>
              <GalleryRoll photos={photos} onDelete={askToDelete} />
            </View>
          )}
          <InsuranceBox onTakePhoto={() => setCameraActive(true)} onBack={cancel} />
        </ScrollView>
      )}
      <TouchableOpacity
        accessibilityRole="button"
        disabled={!isReady}
        onPress={goOn}
        style={[styles.footer, { backgroundColor: fill }]}
      >
        <Text style={[commonFonts.textMediumDp16Black, { color: getTextColorOnFill(fill) }]}>
          {isCameraActive ? 'Use Photo' : 'Complete Insurance'}
        </Text>
        <IconBase type="chevron-right" size={20} color={appColors.white} />
      </TouchableOpacity>
    </Container>
  );
};

const styles = StyleSheet.create({
  content: { flexGrow: 1, justifyContent: 'flex-end', paddingTop: moderateScale(10) },
  footer: {
    width: '90%',
    minHeight: moderateScale(55),
    alignSelf: 'center',
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    marginVertical: moderateScale(10),
    paddingHorizontal: moderateScale(16),
    borderRadius: moderateScale(10),
  },
});
