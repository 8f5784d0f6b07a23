import type { ReactNode } from 'react';
import { Container } from '@/components/frame/Container';
import { appColors } from '@/core/palette';
import { useBackButton } from '@/navigation/service/hooks';
import { goBack } from '@/navigation/service/navigation';

const BACKGROUND = appColors.defaultBackgroundColor;

/** The frame of the screens that take photos. The back button leaves them from any state. */
export const PhotoScreen = ({ children }: { children: ReactNode }) => {
  useBackButton(() => {
    goBack();
    return true;
  });
  return (
    <Container statusBarColor={BACKGROUND} safeAreaContentColor={BACKGROUND} safeAreaBottomColor={BACKGROUND}>
      {children}
    </Container>
  );
};
