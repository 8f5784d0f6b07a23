import { type RouteProp, useRoute } from '@react-navigation/native';
import { useDispatch, useSelector } from 'react-redux';
import { generateUnsavedId } from '@/core/ids';
import { appColors } from '@/core/palette';
import { getStepThemeColor } from '@/features/missionDetails/selectors';
import { getCurrentMissionId } from '@/features/missions/selectors/selection';
import { goBack } from '@/navigation/service/navigation';
import type { ScreenParams } from '@/navigation/service/routes';
import { addAttachment } from '../actions';
import { PhotoScreen } from '../components/PhotoScreen';
import { type TakenPhoto, TakePhoto } from '../components/TakePhoto';

/** Takes a photo for the open mission, or for the one that is being planned. */
export const CameraView = () => {
  const dispatch = useDispatch();
  const planningLink = useRoute<RouteProp<ScreenParams, 'cameraView'>>().params?.missionPlanning || null;
  const missionId = useSelector(getCurrentMissionId);
  const stepColor = useSelector(getStepThemeColor);

  const keep = (photo: TakenPhoto) => {
    goBack();
    dispatch(
      addAttachment({
        ...photo,
        description: planningLink,
        purpose: planningLink && 'missionPlanning',
        entityType: 'Mission',
        entityId: missionId,
        entityUnsavedId: missionId ? null : generateUnsavedId(),
        requirementId: null,
      }),
    );
  };

  return (
    <PhotoScreen>
      <TakePhoto
        color={planningLink ? appColors.missionPlanning.activeIconBGColor : stepColor}
        namePrefix={planningLink ? 'Planning' : 'On-site'}
        onUse={keep}
        onCancel={goBack}
      />
    </PhotoScreen>
  );
};
