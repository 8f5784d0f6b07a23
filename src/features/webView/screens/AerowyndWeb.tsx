import { useNavigation, useRoute } from '@react-navigation/native';
import { useEffect, useState } from 'react';
import { Avatar } from '@/components/avatars/Avatar';
import { Container } from '@/components/frame/Container';
import { NavigationBar } from '@/components/frame/NavigationBar';
import { useWindow } from '@/components/hooks/useWindow';
import { AVATAR_TYPE } from '@/core/constants/layout';
import { noteSession, type Session } from '@/core/tokens';
import { useBackButton } from '@/navigation/service/hooks';
import { WebView } from '@/platform/webView';
import type { WebViewParams } from '../types';
import { usePage } from './usePage';

const Page = ({ url, session }: { url?: string; session: Session }) => {
  const window = useWindow();
  const { view, firstAddress, isReady, onNavigate, onMessage, onBack } = usePage(url, session);
  useBackButton(onBack);
  const title = url ? 'Airspace Authorisation' : 'CRP Tools';
  // On a tablet in portrait, a tenth of the width would fill the whole height of the bar.
  const logoSize = window.isLandscape ? window.width * 0.05 : Math.min(window.width * 0.1, window.height * 0.06);
  return (
    <Container>
      <NavigationBar
        window={window}
        header={isReady ? title : 'Loading...'}
        onBack={onBack}
        customComponentOnRight={<Avatar type={AVATAR_TYPE.ORGANISATION} size={logoSize} />}
        // Less padding, so that the longer title fits on one line of a small phone.
        customWrapperStyle={!window.isLandscape && { paddingHorizontal: '3%' }}
        customLeftComponentStyle={{ width: logoSize }}
        customRightComponentStyle={{ width: logoSize }}
      />
      <WebView ref={view} url={firstAddress} label={title} onNavigate={onNavigate} onMessage={onMessage} />
    </Container>
  );
};

/**
 * Each page belongs to one session. If the user has signed in again, a new page is loaded on returning to this screen.
 */
const useVisit = () => {
  const navigation = useNavigation();
  const [visit, setVisit] = useState(() => ({ count: 0, session: noteSession() }));
  useEffect(
    () =>
      navigation.addListener('focus', () => {
        if (visit.session.hasEnded()) setVisit({ count: visit.count + 1, session: noteSession() });
      }),
    [navigation, visit],
  );
  return visit;
};

export const AerowyndWeb = () => {
  const url = (useRoute().params as WebViewParams | undefined)?.url;
  const { count, session } = useVisit();
  return <Page key={`${count} ${url}`} url={url} session={session} />;
};
