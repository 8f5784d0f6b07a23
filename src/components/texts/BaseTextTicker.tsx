import { type ReactNode, useState } from 'react';
import { type LayoutChangeEvent, ScrollView, StyleSheet, Text, type TextStyle, View } from 'react-native';
import Animated from 'react-native-reanimated';
import { isLaidOut } from '@/core/sizes';
import { commonFonts } from '../styles/fonts';

type Axis = 'x' | 'y';
const PAUSE = 2000;
const MILLISECONDS_PER_POINT = { x: 25, y: 100 };

/** An endless animation that waits, moves until the end of the content is visible, waits and moves back. */
const bounce = (axis: Axis, overflow: number) => {
  const move = overflow * MILLISECONDS_PER_POINT[axis];
  const total = 2 * (PAUSE + move);
  const at = (time: number) => `${(100 * time) / total}%` as const;
  const rest = { transform: [{ translateX: 0 }, { translateY: 0 }] };
  const end = {
    transform: [{ translateX: axis === 'x' ? -overflow : 0 }, { translateY: axis === 'y' ? -overflow : 0 }],
  };
  return {
    animationName: {
      '0%': rest,
      [at(PAUSE)]: rest,
      [at(PAUSE + move)]: end,
      [at(2 * PAUSE + move)]: end,
      '100%': rest,
    },
    animationDuration: total,
    animationIterationCount: 'infinite',
    animationTimingFunction: 'linear',
  } as const;
};

const useOverflow = (axis: Axis) => {
  const [outer, setOuter] = useState<number>();
  const [inner, setInner] = useState<number>();
  const measure = (set: (size: number) => void) => (event: LayoutChangeEvent) => {
    if (isLaidOut(event)) set(event.nativeEvent.layout[axis === 'x' ? 'width' : 'height']);
  };
  const overflow = inner === undefined || outer === undefined ? 0 : inner - outer;
  return { overflow, onOuterLayout: measure(setOuter), onInnerLayout: measure(setInner) };
};

const HorizontalTextTicker = ({ text, fontStyle }: { text: string; fontStyle?: TextStyle }) => {
  const { overflow, onOuterLayout, onInnerLayout } = useOverflow('x');
  return (
    // A scroll view lets the text be as wide as it needs. It cannot be scrolled by hand.
    <ScrollView
      horizontal
      scrollEnabled={false}
      showsHorizontalScrollIndicator={false}
      onLayout={onOuterLayout}
      style={styles.line}
      contentContainerStyle={styles.lineContent}
    >
      <Animated.View onLayout={onInnerLayout} style={[styles.text, overflow > 1 && bounce('x', overflow)]}>
        <Text numberOfLines={1} style={[commonFonts.textRegularDp20Default, fontStyle]}>
          {text}
        </Text>
      </Animated.View>
    </ScrollView>
  );
};

export const VerticalTextTicker = ({ disabled, children }: { disabled?: boolean; children?: ReactNode }) => {
  const { overflow, onOuterLayout, onInnerLayout } = useOverflow('y');
  return (
    <View onLayout={onOuterLayout} style={styles.column}>
      <Animated.View
        onLayout={onInnerLayout}
        style={[styles.columnContent, !disabled && overflow > 1 && bounce('y', overflow)]}
      >
        {children}
      </Animated.View>
    </View>
  );
};

type Props = {
  /** Shown on one line. Used for the horizontal direction only. */
  text?: string;
  fontStyle?: TextStyle;
  /** The content that moves. Used for the vertical direction only. */
  children?: ReactNode;
  /** Does not move; a text that does not fit ends in dots. */
  disabled?: boolean;
  direction?: 'horizontal' | 'vertical';
};

/** Moves a content that is too long for its place back and forth, so that all of it can be read. */
export const BaseTextTicker = ({ text = '', fontStyle, children, disabled, direction = 'horizontal' }: Props) => {
  if (direction === 'vertical') return <VerticalTextTicker disabled={disabled}>{children}</VerticalTextTicker>;
  if (!disabled) return <HorizontalTextTicker text={text} fontStyle={fontStyle} />;
  return (
    <Text numberOfLines={1} style={[commonFonts.textRegularDp20Default, fontStyle]}>
      {text}
    </Text>
  );
};

const styles = StyleSheet.create({
  // Without the limit the line would be as wide as its text where the parent does not stretch its children.
  line: { flexGrow: 0, maxWidth: '100%', pointerEvents: 'none' },
  lineContent: { minWidth: '100%' },
  text: { flexGrow: 1 },
  column: { flex: 1, overflow: 'hidden' },
  columnContent: { alignItems: 'center', flexShrink: 0 },
});
