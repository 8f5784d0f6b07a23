import { configureStore } from '@reduxjs/toolkit';
import { act, fireEvent, render, screen } from '@testing-library/react';
import { Text } from 'react-native';
import { Provider } from 'react-redux';
import { backButton } from '@/platform/backButton';
import { button } from '@/testing/screens';
import { BufferedTextInput } from '../inputs/BufferedTextInput';
import { ConnectedAdvancedModal, ConnectedSplitRenderModal, HelperModal, ModalDetails } from '.';
import { Overlay } from './Overlay';

const PHONE = [390, 844] as const;
const PHONE_SIDEWAYS = [844, 390] as const;
const TABLET_SIDEWAYS = [1180, 820] as const;

const turn = ([innerWidth, innerHeight]: readonly [number, number]) => {
  Object.assign(window, { innerWidth, innerHeight });
  fireEvent(window, new Event('resize'));
};
beforeEach(() => turn(PHONE));

test('a press runs its handler and then tells the owner which button it was', () => {
  const calls: unknown[] = [];
  const onCloseModal = (isLeft: boolean) => calls.push(isLeft);
  const { rerender } = render(
    <ConnectedAdvancedModal isVisible onRightButtonPress={() => calls.push('right')} onCloseModal={onCloseModal} />,
  );
  fireEvent.click(button('No'));
  fireEvent.click(button('Yes'));
  expect(calls).toEqual([true, 'right', false]);

  rerender(<ConnectedAdvancedModal isVisible rightButtonDisabled onCloseModal={onCloseModal} />);
  fireEvent.click(button('Yes'));
  expect(calls).toHaveLength(3);

  rerender(<ConnectedAdvancedModal isVisible loading onCloseModal={onCloseModal} />);
  expect(screen.queryByRole('button')).toBeNull();
  expect(screen.getByRole('progressbar')).toBeTruthy();
});

test.each([
  ['the children', 'an upright phone', PHONE, {}],
  ['the panes', 'a phone held sideways', PHONE_SIDEWAYS, {}],
  ['the panes', 'a tablet held sideways', TABLET_SIDEWAYS, {}],
  ['the children', 'a tablet held sideways, in place', TABLET_SIDEWAYS, { noPortal: true }],
  ['the panes', 'a phone held sideways, in place', PHONE_SIDEWAYS, { noPortal: true }],
  ['the children', 'a phone held sideways, while loading', PHONE_SIDEWAYS, { loading: true }],
])('the split modal shows %s on %s', (expected, _, size, props) => {
  turn(size);
  render(
    <ConnectedSplitRenderModal
      isVisible
      leftScreen={<Text>left</Text>}
      rightScreen={<Text>right</Text>}
      onCloseModal={() => {}}
      {...props}
    >
      <Text>the children</Text>
    </ConnectedSplitRenderModal>,
  );
  const shown = expected === 'the panes' ? ['left', 'right'] : ['the children'];
  expect(['left', 'right', 'the children'].filter((text) => screen.queryByText(text))).toEqual(shown);
});

test('typed text is kept when the device is turned', () => {
  render(
    <ConnectedAdvancedModal isVisible header="Note" onCloseModal={() => {}}>
      <BufferedTextInput placeholder="Name" />
    </ConnectedAdvancedModal>,
  );
  const input = () => screen.getByPlaceholderText<HTMLInputElement>('Name');
  fireEvent.change(input(), { target: { value: 'Kestrel' } });
  for (const size of [PHONE_SIDEWAYS, TABLET_SIDEWAYS, PHONE]) {
    turn(size);
    expect(input().value).toBe('Kestrel');
  }
});

test('the back button neither closes a modal nor reaches the screen behind it', () => {
  const onBack = jest.fn(() => true);
  const stop = backButton.watch(onBack);
  const { unmount } = render(<ConnectedAdvancedModal isVisible header="Question" onCloseModal={onBack} />);
  window.device.back();
  expect(screen.getByRole('dialog', { name: 'Question' })).toBeTruthy();
  expect(onBack).not.toHaveBeenCalled();
  unmount();
  window.device.back();
  expect(onBack).toHaveBeenCalledTimes(1);
  stop();
});

describe('HelperModal', () => {
  const content = { modalText: 'Sent' };

  test('calls back once after its time, unless it is gone', () => {
    jest.useFakeTimers();
    const onTimeout = jest.fn();
    const message = <HelperModal isVisible content={content} timeout={10_000} onTimeout={onTimeout} />;
    const { rerender, unmount } = render(message);
    act(() => jest.advanceTimersByTime(9000));
    rerender(<HelperModal isVisible content={content} timeout={20_000} onTimeout={onTimeout} />);
    act(() => jest.advanceTimersByTime(60_000));
    expect(onTimeout).toHaveBeenCalledTimes(1);
    unmount();

    render(message).unmount();
    act(() => jest.advanceTimersByTime(60_000));
    expect(onTimeout).toHaveBeenCalledTimes(1);
    jest.useRealTimers();
  });

  test.each([
    ['UPLOADING', true, 1],
    ['SUCCESS', true, 0],
    ['UPLOADING', false, 0],
  ])('with the header %s and the indicator %s', (header, loadingIndicator, count) => {
    render(<HelperModal isVisible header={header} loadingIndicator={loadingIndicator} content={content} />);
    expect(screen.queryAllByRole('progressbar')).toHaveLength(count);
    expect(screen.queryByRole('button')).toBeNull();
  });
});

test('ModalDetails lists the fields that are not excluded, each in words', () => {
  const unitsPreferences = { dateFormat: 'DD/MM/YYYY', dateTimeFormat: 'DD/MM/YYYY HH:mm', timeFormat: 'HH:mm' };
  const organisationList = [{ id: 5, timeZone: 'Australia/Brisbane', unitsPreferences }];
  const state = { MissionListReducer: { organisationList, orgSelected: 5 } };
  const store = configureStore({ reducer: () => state });
  const details = {
    name: 'Kestrel',
    workgroupIdList: [],
    group: [],
    purchaseDate: '2026-03-01T20:00:00Z',
    tags: ['a', 'b'],
  };
  const show = (excludedKeys?: string[]) =>
    render(
      <Provider store={store}>
        <ModalDetails details={details} excludedKeys={excludedKeys} />
      </Provider>,
    );
  const { container, unmount } = show();
  expect(container.textContent).toBe('WorkgroupsNo WorkgroupPurchase Date02/03/2026tagsa, b');
  unmount();
  show(['']);
  expect(screen.getByText('Kestrel')).toBeTruthy();
});

test('a layer tells its owner once of a tap outside and of the back button, which goes no further', () => {
  const calls: string[] = [];
  const stop = backButton.watch(() => Boolean(calls.push('screen')));
  render(
    <Overlay onPressOutside={() => calls.push('outside')} onBack={() => calls.push('back')}>
      <Text>Inside</Text>
    </Overlay>,
  );
  fireEvent.click(screen.getByText('Inside'));
  fireEvent.click(screen.getByLabelText('Close'));
  fireEvent.keyDown(document.body, { key: 'Escape' });
  fireEvent.keyUp(document.body, { key: 'Escape' });
  stop();
  expect(calls).toEqual(['outside', 'back']);
});
