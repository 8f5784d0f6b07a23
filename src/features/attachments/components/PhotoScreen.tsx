import type { ReactNode } from 'react';
import { Container } from '@/components/frame/Container';
import { appColors } from '@/core/palette';
import { useGoBackOnBackButton } from '@/navigation/service/hooks';

const BACKGROUND = appColors.defaultBackgroundColor;

/** The frame of the screens that take photos. The back button leaves them from any state. */
export const PhotoScreen = ({ children }: { children: ReactNode }) => {
  useGoBackOnBackButton();
  return (
    <Container statusBarColor={BACKGROUND} safeAreaContentColor={BACKGROUND} safeAreaBottomColor={BACKGROUND}>
      {children}
    </Container>
  );
};
