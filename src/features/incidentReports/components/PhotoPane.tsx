import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { TouchableOpacity } from '@/components/buttons/presses';
import { IconFA } from '@/components/icons/IconFA';
import { Overlay } from '@/components/modals/Overlay';
import { commonFonts } from '@/components/styles/fonts';
import { flex } from '@/components/styles/layout';
import { ensureUriPrefix } from '@/core/general';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getTextColorOnFill } from '@/core/textColour';
import { CaptureImage } from '@/features/attachments/components/CaptureImage';
import { GalleryRoll } from '@/features/attachments/components/GalleryRoll';
import { removeQuietly } from '@/features/attachments/service/attachmentFiles';
import { alerts } from '@/platform/alerts';
import { addPhoto, cancelPhotos, deletePhoto } from '../actions';
import { getIncidentReportPhotos } from '../selectors';
import type { IncidentPhoto } from '../types';
import { OVERLAY_BUTTONS_HEIGHT, OverlayBottomLeftButton, OverlayBottomRightButton } from './OverlayButtons';
import { GAP, RADIUS } from './styles';

const QUALITY = 0.6;

const Overview = ({ onCamera, onClose }: { onCamera: () => void; onClose: () => void }) => {
  const dispatch = useDispatch();
  const photos = useSelector(getIncidentReportPhotos);
  const askToDelete = (what: string, onPress: () => void) =>
    alerts.show(`${what} will be deleted`, 'Do you want to continue?', [
      { text: 'Cancel', style: 'cancel' },
      { text: 'Yes', onPress },
    ]);
  const deleteOne = ({ uri }: IncidentPhoto) => askToDelete('Photo', () => dispatch(deletePhoto(uri)));
  const deleteAll = () =>
    askToDelete('All photos', () => {
      onClose();
      dispatch(cancelPhotos());
    });
  return (
    <View style={styles.overview}>
      <Text accessibilityRole="header" style={styles.title}>
        {photos.length > 0 ? 'Photos' : 'Take photos'}
      </Text>
      {photos.length > 0 && <GalleryRoll photos={photos} onDelete={deleteOne} />}
      <OverlayBottomLeftButton name="Back" onPress={photos.length > 0 ? deleteAll : onClose} />
      <OverlayBottomRightButton onPress={onCamera} />
    </View>
  );
};

/** Shows the report's photos and offers the camera to take more. */
export const PhotoPane = ({ onClose }: { onClose: () => void }) => {
  const dispatch = useDispatch();
  const count = useSelector(getIncidentReportPhotos).length;
  const [isCameraActive, setCameraActive] = useState(false);
  const [previewUri, setPreviewUri] = useState<string | null>(null);

  const replacePreview = (uri: string | null) => {
    if (previewUri) removeQuietly(previewUri);
    setPreviewUri(uri);
  };
  const closeCamera = () => {
    replacePreview(null);
    setCameraActive(false);
  };
  const close = () => {
    closeCamera();
    onClose();
  };
  const keepPhoto = () => {
    if (previewUri) dispatch(addPhoto({ uri: ensureUriPrefix(previewUri) }));
    setPreviewUri(null);
  };

  const isDisabled = isCameraActive && !previewUri;
  const fill = isDisabled ? appColors.screenBackgroundColor : appColors.rtfColor;
  const color = getTextColorOnFill(fill);
  return (
    // Drawn in place: on iOS, a layer above the whole app would cover the system's permission questions.
    <Overlay inPlace label="Photos" onPressOutside={close} style={flex.centerParent}>
      <View style={styles.pane}>
        <View style={styles.panel}>
          {isCameraActive ? (
            // When a photo is kept, the new key shows the live camera again.
            <CaptureImage
              key={count}
              color={appColors.rtfColor}
              quality={QUALITY}
              onPhoto={replacePreview}
              onCancel={closeCamera}
            />
          ) : (
            <Overview onCamera={() => setCameraActive(true)} onClose={onClose} />
          )}
        </View>
        <TouchableOpacity
          accessibilityRole="button"
          disabled={isDisabled}
          onPress={isCameraActive ? keepPhoto : onClose}
          style={[styles.bar, { backgroundColor: fill }]}
        >
          <Text style={[commonFonts.textMediumDp16Black, { color }]}>{isCameraActive ? 'Use Photo' : 'Complete'}</Text>
          <IconFA type="Feather" name="chevron-right" color={color} />
        </TouchableOpacity>
      </View>
    </Overlay>
  );
};

const styles = StyleSheet.create({
  pane: { width: '90%', height: '90%', gap: GAP },
  panel: { flex: 1, overflow: 'hidden', borderRadius: RADIUS, backgroundColor: appColors.white },
  overview: { flex: 1, paddingBottom: OVERLAY_BUTTONS_HEIGHT },
  title: { ...commonFonts.textMediumDp18Black, marginTop: GAP, textAlign: 'center' },
  bar: {
    height: moderateScale(55),
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingHorizontal: moderateScale(16),
    borderRadius: RADIUS,
  },
});
