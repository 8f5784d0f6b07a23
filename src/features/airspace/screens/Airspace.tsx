import { useDispatch } from 'react-redux';
import { Container } from '@/components/frame/Container';
import { AIRSPACE_CHECK_EXIT } from '@/core/constants/analyticsEvents';
import { appColors } from '@/core/palette';
import { updateIsMapRenderKeyFromView } from '@/features/map/actions';
import { useMapStyle } from '@/features/map/components/useMapStyle';
import { useBackButton } from '@/navigation/service/hooks';
import { goBack } from '@/navigation/service/navigation';
import { AirspaceContent } from '../components/screen/AirspaceContent';
import { useAirspaceEvent } from '../components/useAirspaceEvent';

const { black } = appColors;

/** A map on which a tap checks whether one may fly there. */
export const Airspace = () => {
  const dispatch = useDispatch();
  const log = useAirspaceEvent(AIRSPACE_CHECK_EXIT);
  useMapStyle();

  const backArrowHandler = () => {
    log('navigate_back');
    dispatch(updateIsMapRenderKeyFromView(false));
    goBack();
    return true;
  };
  useBackButton(backArrowHandler);

  return (
    <Container statusBarColor={black} barStyle="light-content" safeAreaContentColor={black} safeAreaBottomColor={black}>
      <AirspaceContent onNavBack={backArrowHandler} />
    </Container>
  );
};
