import { useEffect, useEffectEvent } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { Button } from '@/components/buttons/Button';
import { useWindow } from '@/components/hooks/useWindow';
import { LoadingScreen } from '@/components/panels/LoadingScreen';
import { commonFonts } from '@/components/styles/fonts';
import { flex } from '@/components/styles/layout';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getIsCameraPresent } from '@/features/device/selectors';
import type { OpenedFlight } from '@/features/missions/rules/flights/sortieTwins';
import { goBack } from '@/navigation/service/navigation';
import { alerts } from '@/platform/alerts';
import type { RootState } from '@/store/rootState';
import { deleteAttachmentPhoto, filterDocuments } from '../actions';
import { toDownload } from '../rules/requests';
import { getIsRequirementForViewing, getRequiredAttachmentEntity, getRequirementPhotos } from '../selectors';
import { StoredAttachmentStatus } from '../types';
import { GalleryRoll } from './GalleryRoll';
import { styles as shared } from './styles';
import { TakePhotoButton } from './TakePhotoButton';

type Props = {
  color: string;
  /** The flight that the photos belong to. Without it, they belong to the mission. */
  flight?: OpenedFlight;
  onPreview: (uri: string) => void;
  onTakePhoto: () => void;
};

/**
 * The instructions and photos of the open requirement. If a photo cannot be fetched, the user can still take new ones
 * and leave the screen.
 */
export const RequiredPhotos = ({ color, flight, onPreview, onTakePhoto }: Props) => {
  const dispatch = useDispatch();
  const { isLandscape } = useWindow();
  const instructions = useSelector(getRequiredAttachmentEntity)?.instructions;
  const photos = useSelector((state: RootState) => getRequirementPhotos(state, flight));
  const viewOnly = useSelector(getIsRequirementForViewing);
  const hasCamera = useSelector(getIsCameraPresent);

  const missing = photos.filter(({ path }) => !path);
  const isFetching = missing.some(({ status }) => status === StoredAttachmentStatus.DOWNLOADING);
  const fetchMissing = () => {
    for (const action of missing.flatMap(toDownload)) dispatch(action);
  };
  const check = useEffectEvent(() => dispatch(filterDocuments(photos)));
  const fetchAnew = useEffectEvent(fetchMissing);
  useEffect(() => {
    check();
  }, []);
  const missingIds = missing.map(({ id }) => id).join();
  useEffect(() => {
    if (missingIds) fetchAnew();
  }, [missingIds]);

  const askToDelete = ({ uri, isSent }: { uri: string; isSent: boolean }) => {
    // The server cannot delete photos, so the next refresh would bring this one back.
    if (isSent) return alerts.show('Photo cannot be deleted', 'It has been sent to the office already.');
    alerts.show('Photo will be deleted', 'Do you want to continue?', [
      { text: 'Cancel', style: 'cancel' },
      { text: 'Yes', onPress: () => dispatch(deleteAttachmentPhoto(uri)) },
    ]);
  };

  const text = (
    <ScrollView style={isLandscape ? flex.flex_1 : styles.textAbove} contentContainerStyle={styles.text}>
      {missing.length > 0 && !isFetching && (
        <>
          <Text accessibilityRole="alert" style={styles.problem}>
            {`${missing.length === 1 ? '1 photo' : `${missing.length} photos`} could not be fetched.`}
          </Text>
          <Button title="Try Again" color={appColors.gray5} onPress={fetchMissing} />
        </>
      )}
      <Text style={styles.instructions}>{instructions}</Text>
    </ScrollView>
  );
  const controls = (
    <>
      {!viewOnly && (
        <TakePhotoButton
          text={hasCamera ? 'Take Photo' : 'No Camera Available'}
          stepThemeColor={color}
          disabled={!hasCamera}
          onPress={onTakePhoto}
        />
      )}
      <Button title="Done" color={color} onPress={goBack} style={shared.footer} />
    </>
  );
  const gallery = (
    <View style={flex.flex_1}>
      {isFetching ? (
        <LoadingScreen icon="photo" text="Fetching..." statusColor={color} />
      ) : (
        <GalleryRoll
          photos={photos.flatMap(({ path, status }) =>
            path ? { uri: path, isSent: status !== StoredAttachmentStatus.REQUIRES_UPLOADING } : [],
          )}
          onPreview={onPreview}
          onDelete={askToDelete}
          viewOnly={viewOnly}
        />
      )}
    </View>
  );

  return isLandscape ? (
    <View style={[flex.flex_1, flex.row]}>
      {gallery}
      <View style={styles.side}>
        {text}
        {controls}
      </View>
    </View>
  ) : (
    <>
      {text}
      {gallery}
      {controls}
    </>
  );
};

const styles = StyleSheet.create({
  side: { width: '45%' },
  textAbove: { flexGrow: 0, maxHeight: '30%' },
  text: { gap: moderateScale(10), paddingHorizontal: '7%', paddingVertical: moderateScale(12) },
  instructions: commonFonts.textRegularDp16Black,
  problem: { ...commonFonts.textMediumDp16Default, color: appColors.cancelRed },
});
