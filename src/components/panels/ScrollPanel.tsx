import type { Ref } from 'react';
import { ScrollView, type ScrollViewProps, StyleSheet, View } from 'react-native';
import { useScrollProgress } from '../hooks/useScrollProgress';
import { ScrollProgressBar } from './ScrollProgressBar';

type Props = ScrollViewProps & { ref?: Ref<ScrollView>; onDark?: boolean };

/** A scroll view with a scroll bar that never fades. */
export const ScrollPanel = ({ style, onDark, ...view }: Props) => {
  const { scrolling, progress } = useScrollProgress();
  return (
    <View style={[styles.frame, style]}>
      <ScrollView {...view} {...scrolling} />
      <ScrollProgressBar {...progress} onDark={onDark} />
    </View>
  );
};

const styles = StyleSheet.create({ frame: { flexGrow: 1, flexShrink: 1 } });
