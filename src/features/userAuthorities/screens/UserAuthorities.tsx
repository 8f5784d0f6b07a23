import { useEffect } from 'react';
import { useDispatch } from 'react-redux';
import { Container } from '@/components/frame/Container';
import { useWindow } from '@/components/hooks/useWindow';
import { appColors } from '@/core/palette';
import { PageBody } from '@/features/login/components/PageBody';
import { useSmartNavigation } from '@/navigation/service/hooks';
import { readUserAuthorities } from '../actions';
import { UserAuthoritiesHeader } from '../components/UserAuthoritiesHeader';
import { UserAuthorityBody } from '../components/UserAuthorityBody';

export const UserAuthorities = () => {
  const dispatch = useDispatch();
  const { isLandscape, ...window } = useWindow();
  const navigation = useSmartNavigation();

  useEffect(() => {
    dispatch(readUserAuthorities());
  }, [dispatch]);

  return (
    <Container safeAreaContentColor={appColors.gray6} safeAreaBottomColor={appColors.gray6}>
      <PageBody isLandscape={isLandscape} onBack={navigation.goBack}>
        <UserAuthoritiesHeader window={window} navigation={navigation} isLandscape={isLandscape} />
        <UserAuthorityBody />
      </PageBody>
    </Container>
  );
};
