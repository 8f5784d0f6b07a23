import type { ReactNode } from 'react';
import { StatusBar, StyleSheet, View } from 'react-native';
import { SafeAreaView, useSafeAreaInsets } from 'react-native-safe-area-context';
import { appColors } from '@/core/palette';

export type ContainerLayoutProps = {
  statusBarColor?: string;
  barStyle?: 'light-content' | 'dark-content';
  safeAreaContentColor?: string;
  safeAreaBottomColor?: string;
  /** The screen lies on a picture, which shows through. */
  imageBackground?: boolean;
  children?: ReactNode;
};

export const ContainerLayout = ({ imageBackground, children, ...given }: ContainerLayoutProps) => {
  const { top } = useSafeAreaInsets();
  const statusBarColor = given.statusBarColor || (imageBackground ? appColors.black : appColors.white);
  const content = given.safeAreaContentColor || (imageBackground ? undefined : appColors.white);
  const bottom = given.safeAreaBottomColor || (imageBackground ? undefined : appColors.screenBackgroundColor);
  return (
    <>
      <StatusBar barStyle={given.barStyle || (imageBackground ? 'light-content' : 'dark-content')} />
      {/* Systems that draw apps from edge to edge leave the colour behind their status bar to the app. */}
      <View style={{ height: top, backgroundColor: statusBarColor }} />
      <SafeAreaView edges={['left', 'right']} style={[styles.content, { backgroundColor: content }]}>
        {children}
      </SafeAreaView>
      <SafeAreaView edges={['bottom']} style={{ backgroundColor: bottom }} />
    </>
  );
};

const styles = StyleSheet.create({ content: { flex: 1 } });
