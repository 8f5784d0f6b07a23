import { clamp } from 'es-toolkit';
import { Children, isValidElement, type ReactNode, useEffect, useEffectEvent, useRef, useState } from 'react';
import { ScrollView, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { isBrowser } from '@/platform/deviceInfo/isBrowser';
import { Pressable } from '../buttons/presses';
import { useWindow } from '../hooks/useWindow';

type Props = {
  /** The index of the card in the middle; a change moves the row. A number out of range means the nearest card. */
  index: number;
  /** Called when the user has moved another card to the middle. The row moves back unless `index` changes too. */
  onIndexChange: (index: number) => void;
  /** Share of the row's width that a card takes; below 1 its neighbours show at both sides. */
  cardShare?: number;
  style?: StyleProp<ViewStyle>;
  /** One element for each card. */
  children: ReactNode;
};

/**
 * Milliseconds without movement after which the row counts as at rest: a browser does not report the end of a scroll.
 */
const REST_TIME = 120;
/** The same while the row is between two cards, where a pause more likely means that the script was busy. */
const REST_TIME_ON_THE_WAY = 1000;

/** Browsers ignore `snapToInterval` and need these styles instead, which phones do not know. */
const snapping: { row?: object; card?: object } = isBrowser
  ? { row: { scrollSnapType: 'x mandatory' }, card: { scrollSnapAlign: 'center' } }
  : {};

/** A row of cards that is swiped sideways. Only the middle one can be used; a press on another brings it there. */
export const Carousel = ({ index, onIndexChange, cardShare = 1, style, children }: Props) => {
  const window = useWindow();
  const [measured, setMeasured] = useState<number>();
  /** The offset at which the row has come to rest, until its owner has been told. */
  const [restedAt, setRestedAt] = useState<number>();
  const row = useRef<ScrollView>(null);
  const motion = useRef({ offset: 0, contentWidth: 0, isHeld: false, isAppScrolling: false });
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);

  const cards = Children.toArray(children);
  const width = measured || window.width;
  const cardWidth = Math.round(width * cardShare);
  const nearest = (position: number) => clamp(Math.round(position), 0, Math.max(cards.length - 1, 0));
  const current = nearest(index);

  const showCurrent = (animated: boolean) => row.current?.scrollTo({ x: current * cardWidth, animated });
  const awaitRest = () => {
    clearTimeout(timer.current);
    const { offset, isHeld, isAppScrolling } = motion.current;
    if (isHeld) return;
    const position = offset / cardWidth;
    const isOnTheWay = isAppScrolling || Math.abs(position - nearest(position)) > 0.05;
    timer.current = setTimeout(() => setRestedAt(offset), isOnTheWay ? REST_TIME_ON_THE_WAY : REST_TIME);
  };
  const hold = (isHeld: boolean) => {
    Object.assign(motion.current, { isHeld, isAppScrolling: false });
    awaitRest();
  };
  useEffect(() => () => clearTimeout(timer.current), []);

  const report = (offset: number) => {
    const reached = nearest(offset / cardWidth);
    // While another screen covers the row, a browser sets its width to 0, and its offset with it.
    if (reached !== current && measured !== 0) onIndexChange(reached);
    setRestedAt(undefined);
  };
  const goToCurrent = () => {
    const { offset, isAppScrolling } = motion.current;
    const isThere = nearest(offset / cardWidth) === current;
    // While the app scrolls the row, it may only be passing this card, on its way to an earlier choice.
    if (isThere && !isAppScrolling) return;
    motion.current.isAppScrolling = !isThere;
    clearTimeout(timer.current);
    showCurrent(true);
  };
  // After a report the row is drawn again, with a new `index` if its owner follows. If not, the row goes back.
  const settle = useEffectEvent(() => (restedAt === undefined ? goToCurrent() : report(restedAt)));
  useEffect(() => settle(), [current, restedAt]);

  return (
    <ScrollView
      ref={row}
      horizontal
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      snapToInterval={cardWidth}
      decelerationRate="fast"
      scrollEventThrottle={16}
      onLayout={({ nativeEvent }) => setMeasured(nativeEvent.layout.width)}
      // Runs at the start and when the device is turned.
      onContentSizeChange={(contentWidth) => {
        if (contentWidth !== motion.current.contentWidth) showCurrent(false);
        motion.current.contentWidth = contentWidth;
      }}
      onScroll={({ nativeEvent }) => {
        motion.current.offset = nativeEvent.contentOffset.x;
        if (nearest(motion.current.offset / cardWidth) === current) motion.current.isAppScrolling = false;
        awaitRest();
      }}
      onScrollBeginDrag={() => hold(true)}
      onScrollEndDrag={() => hold(false)}
      style={[styles.row, snapping.row, style]}
      contentContainerStyle={{ paddingHorizontal: (width - cardWidth) / 2 }}
    >
      {cards.map((card, i) => (
        <View key={isValidElement(card) ? card.key : i} style={[snapping.card, { width: cardWidth }]}>
          <View aria-hidden={i !== current} style={styles.card}>
            {card}
          </View>
          {i !== current && (
            <Pressable
              accessibilityRole="button"
              accessibilityLabel={`Show ${i + 1} of ${cards.length}`}
              onPress={() => onIndexChange(i)}
              style={StyleSheet.absoluteFill}
            />
          )}
        </View>
      ))}
    </ScrollView>
  );
};

const styles = StyleSheet.create({
  row: { width: '100%', flexGrow: 0 },
  card: { flexGrow: 1, zIndex: 0 },
});
