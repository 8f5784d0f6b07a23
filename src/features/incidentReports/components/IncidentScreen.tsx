import { Children, type ReactNode } from 'react';
import { View } from 'react-native';
import { Container } from '@/components/frame/Container';
import { useScrollProgress } from '@/components/hooks/useScrollProgress';
import { useWindow } from '@/components/hooks/useWindow';
import { ScrollProgressBar } from '@/components/panels/ScrollProgressBar';
import { flex } from '@/components/styles/layout';
import { appColors } from '@/core/palette';
import { useBackButton } from '@/navigation/service/hooks';
import { goBack } from '@/navigation/service/navigation';
import { KeyboardAwareScrollView } from '@/platform/keyboard/KeyboardAwareScrollView';
import { Header } from './Header';
import { IncidentReportStyles as styles } from './styles';

type Props = {
  title: string;
  /** Called by the arrow in the header and by the hardware back button. */
  onBack?: () => void;
  footer: ReactNode;
  /** Drawn above everything else on the screen. */
  pane?: ReactNode;
  children: ReactNode;
};

const BACKGROUND = appColors.defaultBackgroundColor;

export const IncidentScreen = ({ title, onBack = goBack, footer, pane, children }: Props) => {
  const { scrolling, progress } = useScrollProgress();
  useBackButton(() => {
    onBack();
    return true;
  });
  return (
    <Container statusBarColor={BACKGROUND} safeAreaContentColor={BACKGROUND} safeAreaBottomColor={BACKGROUND}>
      <View style={styles.fill}>
        <View style={styles.fill} aria-hidden={Boolean(pane)}>
          <Header title={title} onBack={onBack} />
          <View style={styles.fill}>
            <KeyboardAwareScrollView {...scrolling} contentContainerStyle={styles.content}>
              {children}
            </KeyboardAwareScrollView>
            <ScrollProgressBar {...progress} />
          </View>
          {footer}
        </View>
        {pane}
      </View>
    </Container>
  );
};

/** Shows the buttons one above the other; in landscape, or with `isRow`, side by side. */
export const Buttons = ({ isRow, children }: { isRow?: boolean; children: ReactNode }) => {
  const inRow = useWindow().isLandscape || isRow;
  return (
    <View style={[styles.footer, inRow && flex.row]}>
      {Children.map(children, (button) => (
        <View style={inRow && styles.fill}>{button}</View>
      ))}
    </View>
  );
};
