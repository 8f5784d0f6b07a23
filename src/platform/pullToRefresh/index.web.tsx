import { type MouseEvent, type SyntheticEvent, type TouchEvent, useRef, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import type { PullToRefreshProps } from './types';

const ENOUGH = 80;

/** Whether the content is scrolled to its top. The scroll view is the first element inside the frame. */
const isAtTop = ({ currentTarget }: SyntheticEvent) =>
  (currentTarget.firstElementChild?.firstElementChild?.scrollTop ?? 0) <= 0;

/** Refreshes when the content is pulled down, with a finger or the mouse. */
export const PullToRefresh = ({ onRefresh, style, children }: PullToRefreshProps) => {
  const [distance, setDistance] = useState(0);
  const start = useRef<number>(undefined);
  const hasPulled = useRef(false);

  const begin = (event: SyntheticEvent, y?: number) => {
    hasPulled.current = false;
    start.current = isAtTop(event) ? y : undefined;
  };
  const move = (event: SyntheticEvent, y = 0) => {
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

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: it only follows the hand
    <div
      style={{ display: 'contents' }}
      onTouchStart={(event: TouchEvent) => begin(event, event.touches[0]?.clientY)}
      onTouchMove={(event: TouchEvent) => move(event, event.touches[0]?.clientY)}
      onTouchEnd={end}
      onTouchCancel={end}
      onMouseDown={(event: MouseEvent) => begin(event, event.clientY)}
      onMouseMove={(event: MouseEvent) => move(event, event.clientY)}
      onMouseUp={end}
      onMouseLeave={end}
      // The end of a pull with the mouse is no click on what lies under it.
      onClickCapture={(event) => hasPulled.current && event.stopPropagation()}
    >
      <View style={[styles.frame, style]}>
        {children}
        {distance > 0 && (
          <View style={[styles.mark, { top: Math.min(distance, ENOUGH) - 44 }]}>
            <Text style={[styles.arrow, { opacity: Math.min(distance / ENOUGH, 1) }]}>
              {distance < ENOUGH ? '↓' : '↻'}
            </Text>
          </View>
        )}
      </View>
    </div>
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
