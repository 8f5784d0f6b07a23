import { fireEvent, render, screen } from '@testing-library/react';
import { Animated } from 'react-native';
import { moderateScale } from '@/core/sizes';
import { BufferedTextInput } from '../inputs/BufferedTextInput';
import { CollapsibleSelections } from './CollapsibleSelections';
import { ScrollProgressBar } from './ScrollProgressBar';

test('a text input keeps what was typed, whatever its owner does with it', () => {
  const onChangeText = jest.fn();
  const { rerender } = render(<BufferedTextInput placeholder="Note" value="abc" onChangeText={onChangeText} />);
  const input = screen.getByPlaceholderText<HTMLInputElement>('Note');
  expect(input.value).toBe('abc');
  fireEvent.change(input, { target: { value: 'abcd' } });
  rerender(<BufferedTextInput placeholder="Note" value="" />);
  expect(onChangeText.mock.calls).toEqual([['abcd']]);
  expect(input.value).toBe('abcd');
});

test('a picker reports the choice before it asks to be closed, and marks what was signed off', () => {
  const calls: unknown[][] = [];
  const picker = {
    indicator: 'rpa',
    label: 'Select RPA',
    list: [{ id: 1, name: 'Kestrel' }],
    unlistedList: [{ id: 1, name: 'Merlin' }],
    currentMissionServiceabilitySignoffList: [{ rpaId: 1, serviceability: 'UNSERVICEABLE' }],
    onSelect: (...given: unknown[]) => calls.push(['select', ...given]),
    onUnlistedSelect: (...given: unknown[]) => calls.push(['unlisted', ...given]),
    onToggle: (...given: unknown[]) => calls.push(['toggle', ...given]),
  };
  const { rerender } = render(<CollapsibleSelections {...picker} />);
  fireEvent.click(screen.getByText('Kestrel'));
  fireEvent.click(screen.getByText('Merlin (Unlisted)'));
  fireEvent.click(screen.getByText('Select RPA'));
  const toggle = ['toggle', 'rpa'];
  expect(calls).toEqual([['select', 1], toggle, ['unlisted', 1, 'Merlin'], toggle, toggle]);

  const isRed = (text: string) => getComputedStyle(screen.getByText(text)).color === 'rgb(219, 49, 49)';
  expect([isRed('Kestrel'), isRed('Merlin (Unlisted)')]).toEqual([true, false]);

  rerender(<CollapsibleSelections {...picker} isCollapsed viewingMode />);
  fireEvent.click(screen.getByText('Select RPA'));
  expect(calls).toHaveLength(5);
  expect(screen.queryByText('Kestrel')).toBeNull();
});

test.each([
  ['at half of the way', 1000, 300, 160, 120],
  ['beyond the end', 1000, 700, 160, 240],
  ['before the beginning', 1000, -50, 160, 0],
  ['of a long content', 100_000, 0, moderateScale(30), 0],
])('the scroll thumb %s', (_, contentHeight, offset, height, top) => {
  const scrollY = new Animated.Value(offset);
  const { container } = render(
    <ScrollProgressBar scrollY={scrollY} contentHeight={contentHeight} layoutHeight={400} />,
  );
  const thumb = container.firstElementChild?.firstElementChild as HTMLElement;
  expect(Number.parseFloat(thumb.style.height)).toBeCloseTo(height);
  expect(thumb.style.transform).toBe(`translateY(${top}px)`);
});

test('content that fits has no scroll thumb', () => {
  const { container } = render(
    <ScrollProgressBar scrollY={new Animated.Value(0)} contentHeight={400} layoutHeight={400} />,
  );
  expect(container.childElementCount).toBe(0);
});
