import { configureStore } from '@reduxjs/toolkit';
import { fireEvent, render, screen } from '@testing-library/react';
import type { ReactElement } from 'react';
import { Provider } from 'react-redux';
import { appColors } from '@/core/palette';
import { blendOver, contrastRatio } from '@/core/textColour';
import { LoadingScreen } from '../panels/LoadingScreen';
import { NavigationBar } from './NavigationBar';

const show = (width: number, height: number, element: ReactElement) => {
  const size = { width, height };
  const state = { NativeCapabilitiesReducer: { deviceDimensions: { window: size, screen: size } } };
  return render(<Provider store={configureStore({ reducer: () => state })}>{element}</Provider>).container;
};
const styleOf = (element: Element | null | undefined) => element && getComputedStyle(element);

test.each([
  [400, 800, 56],
  [800, 400, 56],
  [500, 500, 70],
])('the bar of a window of %i by %i', (width, height, expected) => {
  const onBack = jest.fn();
  const bar = show(width, height, <NavigationBar window={{ width, height }} header="Settings" onBack={onBack} />);
  expect(Number.parseFloat(styleOf(bar.firstElementChild)?.height ?? '')).toBeCloseTo(expected);
  fireEvent.click(screen.getByRole('button', { name: 'Back' }));
  expect(onBack).toHaveBeenCalledTimes(1);
});

test('the loading card takes half of the shorter side; only an error can be pressed', () => {
  const onPress = jest.fn();
  const waiting = show(400, 800, <LoadingScreen text="Wait" customWidth={0.2} onPress={onPress} />);
  expect(styleOf(waiting.firstElementChild?.firstElementChild)).toMatchObject({ width: '280px', height: '200px' });
  expect(screen.queryByRole('button')).toBeNull();

  show(400, 800, <LoadingScreen hasError text="Tap to go back" onPress={onPress} />);
  fireEvent.click(screen.getByRole('button', { name: 'Tap to go back' }));
  expect(onPress).toHaveBeenCalledTimes(1);
});

test("the loading card's text can be read in the sun, whatever the colour of its status", () => {
  const card = show(400, 800, <LoadingScreen text="Wait" statusColor={appColors.rtfColor} />).firstElementChild;
  const hex = (colour?: string) => blendOver(colour, appColors.white) ?? '';
  const fill = styleOf(card?.firstElementChild)?.backgroundColor;
  expect(contrastRatio(hex(styleOf(screen.getByText('Wait'))?.color), hex(fill))).toBeGreaterThan(4.5);
});
