import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { Button } from '@/components/buttons/Button';
import { useWindow } from '@/components/hooks/useWindow';
import { SectionHeaderAdvanced } from '@/components/texts/SectionHeader';
import { appColors } from '@/core/palette';
import { EMPTY_LIST } from '@/core/selecting';
import { moderateScale } from '@/core/sizes';
import { getStepThemeColor } from '@/features/missionDetails/selectors';
import { findMeant } from '@/features/missions/rules/flights/sortieTwins';
import { getCurrentMissionSorties, getCurrentSortie } from '@/features/missions/selectors/currentResult';
import { getCurrentMissionId } from '@/features/missions/selectors/selection';
import { addAttachment } from '../actions';
import { PhotoScreen } from '../components/PhotoScreen';
import { RequiredPhotos } from '../components/RequiredPhotos';
import { styles as shared } from '../components/styles';
import { type TakenPhoto, TakePhoto } from '../components/TakePhoto';
import { ZoomablePhoto } from '../components/ZoomablePhoto';
import { getIsSortieMode, getRequiredAttachmentEntity } from '../selectors';

/** The screen for the photos that a step requires. Here they are taken, viewed and deleted. */
export const RequiredAttachment = () => {
  const dispatch = useDispatch();
  const { width } = useWindow();
  const entity = useSelector(getRequiredAttachmentEntity);
  const color = useSelector(getStepThemeColor);
  const missionId = useSelector(getCurrentMissionId);
  const sortie = useSelector(getCurrentSortie);
  const isSortieMode = useSelector(getIsSortieMode);
  // The flight that the photos are for. It is noted at the start, because another device may begin a new flight while
  // this screen is open.
  const [opened] = useState(isSortieMode ? sortie : undefined);
  const sorties = useSelector(getCurrentMissionSorties) ?? EMPTY_LIST;
  const flight = opened && (findMeant(sorties, opened) ?? opened);
  const [previewUri, setPreviewUri] = useState<string>();
  const [isCameraActive, setCameraActive] = useState(false);

  const keep = (photo: TakenPhoto) => {
    const owner = flight
      ? ({
          entityType: 'Sortie',
          entityId: flight.id ?? null,
          entityUnsavedId: flight.unsavedId ?? null,
          startTime: flight.startTime,
          missionId: missionId ?? undefined,
        } as const)
      : ({ entityType: 'Mission', entityId: missionId, entityUnsavedId: null } as const);
    dispatch(
      addAttachment({ ...photo, ...owner, description: null, purpose: null, requirementId: entity?.id ?? null }),
    );
    setCameraActive(false);
  };

  if (isCameraActive)
    return (
      <PhotoScreen>
        <TakePhoto
          color={color}
          namePrefix={flight ? 'Sortie' : 'Mission'}
          onUse={keep}
          onCancel={() => setCameraActive(false)}
        />
      </PhotoScreen>
    );

  return (
    <PhotoScreen>
      <SectionHeaderAdvanced
        name={entity?.name}
        style={[styles.header, { borderTopColor: color }]}
        textWidth={styles.header}
        paddingLeft={width * 0.049}
      />
      {previewUri ? (
        <>
          <View style={styles.preview}>
            <ZoomablePhoto uri={previewUri} resizeMode="contain" />
          </View>
          <Button title="Close" color={color} onPress={() => setPreviewUri(undefined)} style={shared.footer} />
        </>
      ) : (
        <RequiredPhotos
          color={color}
          flight={flight}
          onPreview={setPreviewUri}
          onTakePhoto={() => setCameraActive(true)}
        />
      )}
    </PhotoScreen>
  );
};

const styles = StyleSheet.create({
  header: { width: '75%' },
  preview: {
    flex: 1,
    marginTop: moderateScale(10),
    marginHorizontal: moderateScale(10),
    overflow: 'hidden',
    borderRadius: moderateScale(10),
    backgroundColor: appColors.gray5,
  },
});
