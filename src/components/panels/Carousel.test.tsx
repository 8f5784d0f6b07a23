import { act, fireEvent, render, screen } from '@testing-library/react';
import { useState } from 'react';
import { Text } from 'react-native';
import { Carousel } from './Carousel';

jest.mock('../hooks/useWindow', () => ({ useWindow: () => ({ width: 400 }) }));

const CARD = 200;

const show = ({ follows }: { follows: boolean }) => {
  const reported: number[] = [];
  const Owner = () => {
    const [index, setIndex] = useState(0);
    const onIndexChange = (reached: number) => {
      reported.push(reached);
      if (follows) setIndex(reached);
    };
    return (
      <Carousel index={index} onIndexChange={onIndexChange} cardShare={0.5}>
        <Text>One</Text>
        <Text>Two</Text>
        <Text>Three</Text>
      </Carousel>
    );
  };
  const row = render(<Owner />).container.firstElementChild as HTMLElement;
  const moves: number[] = [];
  row.scroll = ((to: ScrollToOptions) => void moves.push(to.left ?? 0)) as typeof row.scroll;
  const swipe = (...offsets: number[]) => {
    for (const scrollLeft of offsets) {
      fireEvent.scroll(row, { target: { scrollLeft } });
      act(() => void jest.advanceTimersByTime(50));
    }
    act(() => void jest.advanceTimersByTime(500));
  };
  return { reported, moves, swipe };
};

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test('a swipe reports the card where it stops, not those that it passes', () => {
  const { reported, moves, swipe } = show({ follows: true });
  swipe(0.5 * CARD, CARD, 1.5 * CARD, 2 * CARD);
  expect(reported).toEqual([2]);
  expect(moves).toEqual([]);
});

test('the row goes back when its owner stays with the old card', () => {
  const { moves, swipe } = show({ follows: false });
  swipe(CARD);
  expect(moves).toEqual([0]);
});

test('a press on another card brings it to the middle, and is reported once', () => {
  const { reported, moves, swipe } = show({ follows: true });
  fireEvent.click(screen.getByLabelText('Show 3 of 3'));
  expect(moves).toEqual([2 * CARD]);
  swipe(CARD, 2 * CARD);
  expect(reported).toEqual([2]);
});

test('a pause on the way to a card does not undo the choice', () => {
  const { reported, swipe } = show({ follows: true });
  fireEvent.click(screen.getByLabelText('Show 3 of 3'));
  swipe(2);
  swipe(2 * CARD);
  expect(reported).toEqual([2]);
});
