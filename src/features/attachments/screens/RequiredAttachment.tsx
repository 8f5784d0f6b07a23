import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { Button } from '@/components/buttons/Button';
import { useWindow } from '@/components/hooks/useWindow';
import { SectionHeaderAdvanced } from '@/components/texts/SectionHeader';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getStepThemeColor } from '@/features/missionDetails/selectors';
import { getCurrentSortie } from '@/features/missions/selectors/currentResult';
import { getCurrentMissionId } from '@/features/missions/selectors/selection';
import { addAttachment } from '../actions';
import { PhotoScreen } from '../components/PhotoScreen';
import { RequiredPhotos } from '../components/RequiredPhotos';
import { styles as shared } from '../components/styles';
import { type TakenPhoto, TakePhoto } from '../components/TakePhoto';
import { ZoomablePhoto } from '../components/ZoomablePhoto';
import { getIsSortieMode, getRequiredAttachmentEntity } from '../selectors';

/** Where the photos that a step requires are taken, looked at and deleted. */
export const RequiredAttachment = () => {
  const dispatch = useDispatch();
  const { width } = useWindow();
  const entity = useSelector(getRequiredAttachmentEntity);
  const color = useSelector(getStepThemeColor);
  const missionId = useSelector(getCurrentMissionId);
  const sortie = useSelector(getCurrentSortie);
  const isSortieMode = useSelector(getIsSortieMode);
  const [previewUri, setPreviewUri] = useState<string>();
  // What is being photographed. While the camera is open, another device may fly on.
  const [subject, setSubject] = useState<{ flight?: typeof sortie }>();

  const keep = (photo: TakenPhoto) => {
    const flight = subject?.flight;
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
    setSubject(undefined);
  };

  if (subject)
    return (
      <PhotoScreen>
        <TakePhoto
          color={color}
          namePrefix={subject.flight ? 'Sortie' : 'Mission'}
          onUse={keep}
          onCancel={() => setSubject(undefined)}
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
          onPreview={setPreviewUri}
          onTakePhoto={() => setSubject(isSortieMode ? { flight: sortie } : {})}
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
