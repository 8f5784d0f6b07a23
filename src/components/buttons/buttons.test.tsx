import { act, fireEvent, render, screen } from '@testing-library/react';
import { type ReactElement, useState } from 'react';
import { BaseButton, Button, FlightRecordsButton, FooterButtons, ItemButton } from '.';
import { ToggleButton } from './ToggleButton';

const GREEN = '#30D455';
const BLACK = 'rgb(0, 0, 0)';
const WHITE = 'rgb(255, 255, 255)';
const RED = 'rgb(255, 0, 0)';
const colourOf = (text: string) => getComputedStyle(screen.getByText(text)).color;

test.each([
  ['keeps its contrast on a coloured fill', { color: GREEN, titleStyle: { color: RED } }, BLACK],
  ['takes its own colour on white', { color: 'white', titleStyle: { color: RED } }, RED],
  ['follows the fill of the style', { color: GREEN, style: { backgroundColor: '#AF0000' } }, WHITE],
])('the title of a Button %s', (_, props, colour) => {
  render(<Button title="Fly" {...props} />);
  expect(colourOf('Fly')).toBe(colour);
});

test.each([
  [{ flightLogCount: 0 }, undefined],
  [{ flightLogCount: 1 }, '1 Flight Log Collected'],
  [{ flightLogCount: 3 }, '3 Flight Logs Collected'],
  [{ flightLogCount: 3, isManuallyAdded: true }, 'Missing Flight Added'],
])('the badge of a flight with %j', (props, badge = '') => {
  const { container } = render(<FlightRecordsButton title="Flight #1" {...props} />);
  expect(container.textContent).toBe(`Flight #1${badge}`);
});

describe('BaseButton', () => {
  test('calls one handler for each press, the icon at the right its own', () => {
    const onPress = jest.fn();
    const onRightIconPress = jest.fn();
    const icon = () => screen.getByRole('button', { name: 'trash' });
    const { rerender } = render(<BaseButton name="Log" icon="trash" iconOnRight onPress={onPress} />);
    fireEvent.click(icon());
    expect(onPress).not.toHaveBeenCalled();
    rerender(<BaseButton name="Log" icon="trash" iconOnRight onPress={onPress} onRightIconPress={onRightIconPress} />);
    fireEvent.click(icon());
    fireEvent.click(screen.getByText('Log'));
    expect([onPress.mock.calls.length, onRightIconPress.mock.calls.length]).toEqual([1, 1]);
  });

  const fill = (element: Element | null | undefined) => element && getComputedStyle(element).backgroundColor;
  test.each([
    ['no colours', {}, WHITE, 'rgb(48, 212, 85)'],
    ['no colours, fulfilled', { fulfilled: true }, 'rgb(48, 212, 85)', WHITE],
    ['an icon colour', { iconColor: RED }, RED, 'rgb(48, 212, 85)'],
    ['an icon colour, fulfilled', { fulfilled: true, iconColor: RED }, 'rgb(48, 212, 85)', RED],
  ])('with %s', (_, props, frame, circle) => {
    render(<BaseButton name="Log" {...props} />);
    const button = screen.getByRole('button');
    expect([fill(button.parentElement), fill(button.firstElementChild?.firstElementChild)]).toEqual([frame, circle]);
  });
});

test.each<[string, ReactElement<object>, string]>([
  ['ItemButton', <ItemButton key="" name="Survey" disabled />, '0.2'],
  ['ItemButton in full colour', <ItemButton key="" name="Survey" disabled fullOpacity />, '1'],
  ['FooterButtons', <FooterButtons key="" rightButtonText="Survey" rightButtonDisabled />, '0.2'],
])('a disabled %s ignores presses', (_, element, opacity) => {
  const onPress = jest.fn();
  render(<element.type {...element.props} onPress={onPress} onRightButtonPress={onPress} />);
  const button = screen.getByRole('button', { name: 'Survey' });
  fireEvent.click(button);
  expect(onPress).not.toHaveBeenCalled();
  expect(getComputedStyle(button).opacity || '1').toBe(opacity);
});

describe('presses that had to wait for a busy phone', () => {
  const pressed = jest.fn();
  const Form = () => {
    const [isSent, setIsSent] = useState(false);
    const send = () => {
      pressed('Send');
      setIsSent(true);
    };
    return (
      <>
        {!isSent && <Button title="Send" onPress={send} />}
        <Button title="Next" onPress={() => pressed('Next')} />
        <Button title="7" isRepeatable onPress={() => pressed('7')} />
        <ToggleButton title="Wind" isOn={false} onPress={() => pressed('Wind')} />
      </>
    );
  };
  /** Presses all buttons before React renders again. */
  const pressAtOnce = (...names: string[]) => {
    const found = names.map((name) => screen.getByText(name));
    act(() => {
      for (const element of found) element.click();
    });
  };

  test.each([
    ['the second press meets an outdated screen and is ignored', ['Send', 'Send', 'Next'], ['Send']],
    ['each press of a key or a choice counts', ['7', '7', 'Wind', 'Wind', 'Next'], ['7', '7', 'Wind', 'Wind']],
  ])('%s', (_, names, expected) => {
    pressed.mockClear();
    render(<Form />);
    pressAtOnce(...names);
    expect(pressed.mock.calls.flat()).toEqual(expected);
    pressAtOnce('Next');
    pressAtOnce('Next');
    expect(pressed.mock.calls.flat()).toEqual([...expected, 'Next', 'Next']);
  });
});
