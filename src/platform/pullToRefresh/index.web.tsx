import { type MouseEvent, type TouchEvent, type UIEvent, useRef, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import type { PullToRefreshProps } from './types';

const ENOUGH = 80;

type Frame = { currentTarget: HTMLElement };
const isAtTop = ({ currentTarget }: Frame) => (currentTarget.firstElementChild?.scrollTop ?? 0) <= 0;

/** With a finger or with the mouse. */
export const PullToRefresh = ({ onRefresh, style, children }: PullToRefreshProps) => {
  const [distance, setDistance] = useState(0);
  const start = useRef<number>(undefined);
  const hasPulled = useRef(false);

  const begin = (event: Frame, y?: number) => {
    hasPulled.current = false;
    start.current = isAtTop(event) ? y : undefined;
  };
  const move = (event: Frame, y = 0) => {
    if (start.current === undefined) return;
    if (!isAtTop(event)) start.current = undefined;
    setDistance(start.current === undefined ? 0 : Math.max(0, y - start.current));
  };
  const end = () => {
    start.current = undefined;
    if (distance >= ENOUGH) {
      hasPulled.current = true;
      onRefresh();
    }
    setDistance(0);
  };

  // React Native's types know nothing of a mouse.
  const events: object = {
    onTouchStart: (event: TouchEvent<HTMLElement>) => begin(event, event.touches[0]?.clientY),
    onTouchMove: (event: TouchEvent<HTMLElement>) => move(event, event.touches[0]?.clientY),
    onTouchEnd: end,
    onTouchCancel: end,
    onMouseDown: (event: MouseEvent<HTMLElement>) => begin(event, event.clientY),
    onMouseMove: (event: MouseEvent<HTMLElement>) => move(event, event.clientY),
    onMouseUp: end,
    onMouseLeave: end,
    // What lay under the mouse was not meant.
    onClickCapture: (event: UIEvent) => hasPulled.current && event.stopPropagation(),
  };

  return (
    <View style={[styles.frame, style]} {...events}>
      {children}
      {distance > 0 && (
        <View style={[styles.mark, { top: Math.min(distance, ENOUGH) - 44 }]}>
          <Text style={[styles.arrow, { opacity: Math.min(distance / ENOUGH, 1) }]}>
            {distance < ENOUGH ? '↓' : '↻'}
          </Text>
        </View>
      )}
    </View>
  );
};

const styles = StyleSheet.create({
  frame: { overflow: 'hidden' },
  mark: {
    position: 'absolute',
    alignSelf: 'center',
    width: 44,
    height: 44,
    borderRadius: 22,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'white',
    boxShadow: '0 1px 5px rgba(0, 0, 0, 0.4)',
    userSelect: 'none',
    pointerEvents: 'none',
  },
  arrow: { fontSize: 24, fontWeight: '700' },
});
