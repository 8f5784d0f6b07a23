import { useSelector } from 'react-redux';
import { Container } from '@/components/frame/Container';
import { NavigationBar } from '@/components/frame/NavigationBar';
import { useWindow } from '@/components/hooks/useWindow';
import { getNetworkConnected } from '@/features/device/selectors';
import { CloudOffline } from '@/features/home/components/CloudOffline';
import { useGoBackOnBackButton } from '@/navigation/service/hooks';
import { goBack } from '@/navigation/service/navigation';
import { CrewSelectionContent } from '../components/crew/CrewSelectionContent';

export const CrewSelection = () => {
  const window = useWindow();
  const isConnected = useSelector(getNetworkConnected);
  useGoBackOnBackButton();
  return (
    <Container>
      <NavigationBar
        window={window}
        header="Plan Mission"
        onBack={goBack}
        customComponentOnRight={<CloudOffline isVisible={!isConnected} />}
      />
      <CrewSelectionContent onBack={goBack} />
    </Container>
  );
};
