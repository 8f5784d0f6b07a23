import { useRoute } from '@react-navigation/native';
import { Avatar } from '@/components/avatars/Avatar';
import { Container } from '@/components/frame/Container';
import { NavigationBar } from '@/components/frame/NavigationBar';
import { useWindow } from '@/components/hooks/useWindow';
import { AVATAR_TYPE } from '@/core/constants/layout';
import { useBackButton } from '@/navigation/service/hooks';
import { WebView } from '@/platform/webView';
import type { WebViewParams } from '../types';
import { usePage } from './usePage';

const Page = ({ url }: { url?: string }) => {
  const window = useWindow();
  const { view, firstAddress, isReady, onNavigate, onMessage, onBack } = usePage(url);
  useBackButton(onBack);
  const title = url ? 'Airspace Authorisation' : 'CRP Tools';
  const logoSize = window.width * (window.isLandscape ? 0.05 : 0.1);
  return (
    <Container>
      <NavigationBar
        window={window}
        header={isReady ? title : 'Loading...'}
        onBack={onBack}
        customComponentOnRight={<Avatar type={AVATAR_TYPE.ORGANISATION} size={logoSize} />}
        customRightComponentStyle={{ alignItems: 'flex-end' }}
      />
      <WebView ref={view} url={firstAddress} label={title} onNavigate={onNavigate} onMessage={onMessage} />
    </Container>
  );
};

export const AerowyndWeb = () => {
  const url = (useRoute().params as WebViewParams | undefined)?.url;
  return <Page key={url} url={url} />;
};
