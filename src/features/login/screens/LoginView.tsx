import { Container } from '@/components/frame/Container';
import { appColors } from '@/core/palette';
import { LoginContent } from '../components/LoginContent';

const { splashBlue } = appColors;

export const LoginView = () => (
  <Container
    barStyle="light-content"
    statusBarColor={splashBlue}
    safeAreaContentColor={splashBlue}
    safeAreaBottomColor={splashBlue}
  >
    <LoginContent />
  </Container>
);
