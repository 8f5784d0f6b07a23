import { Container } from '@/components/frame/Container';
import { appColors } from '@/core/palette';
import { useGoBackOnBackButton } from '@/navigation/service/hooks';
import { goBack } from '@/navigation/service/navigation';
import { FlightEquipment } from '../components/equipment/FlightEquipment';

export const FlightEquipmentView = () => {
  useGoBackOnBackButton();
  return (
    <Container
      statusBarColor={appColors.defaultBackgroundColor}
      safeAreaContentColor={appColors.screenBackgroundColor}
      safeAreaBottomColor={appColors.defaultBackgroundColor}
    >
      <FlightEquipment onDone={goBack} />
    </Container>
  );
};
