import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Container } from '@/components/frame/Container';
import { NavigationBar } from '@/components/frame/NavigationBar';
import { useWindow } from '@/components/hooks/useWindow';
import { appColors } from '@/core/palette';
import { useGoBackOnBackButton } from '@/navigation/service/hooks';
import { goBack } from '@/navigation/service/navigation';

export const FlightLogFrame = ({ title, children }: { title: string; children: ReactNode }) => {
  const window = useWindow();
  useGoBackOnBackButton();
  return (
    <Container safeAreaBottomColor={appColors.gray6}>
      <NavigationBar window={window} header={title} onBack={() => goBack()} />
      <View style={styles.page}>{children}</View>
    </Container>
  );
};

const styles = StyleSheet.create({ page: { flex: 1, backgroundColor: appColors.gray6 } });
