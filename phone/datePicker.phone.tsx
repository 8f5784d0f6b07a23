import { fireEvent, render, screen } from '@testing-library/react-native/pure';
import { Modal, Platform } from 'react-native';
import { FullWindowOverlay } from 'react-native-screens';
import { phoneWith, press, until } from './walk';

const phone = phoneWith<{ pickers: { answer(result: object): void }[] }>();

const DAY = new Date('2030-03-04T00:00:00Z');
const TIME = new Date('2030-03-04T08:15:00Z');

const answerAndroid = async () => {
  for (const [action, date] of [
    ['dateSetAction', DAY],
    ['timeSetAction', TIME],
  ] as const) {
    await until(action, () => phone.pickers.length > 0);
    phone.pickers.shift()?.answer({ action, timestamp: date.getTime(), utcOffset: 0 });
  }
};

const answerIos = async () => {
  const layers = () => screen.UNSAFE_getAllByType(FullWindowOverlay);
  const [, layer] = layers();
  for (const [mode, date] of [
    ['date', DAY],
    ['time', TIME],
  ] as const) {
    const picker = () => screen.UNSAFE_getByType('RNDateTimePicker' as never);
    await until(mode, () => picker().props.mode === mode);
    // iOS shows no modal from inside a dialog, and none right after another one.
    expect(screen.UNSAFE_queryAllByType(Modal)).toHaveLength(0);
    expect(layer !== undefined && layers()[1] === layer).toBe(true);
    fireEvent(picker(), 'change', { nativeEvent: { timestamp: date.getTime(), utcOffset: 0 } });
    await press('OK');
  }
};

test('the day and then the time are asked for, from inside a dialog', async () => {
  const { DataTimePicker } = require('@/components/inputs/DataTimePicker');
  const { Overlay } = require('@/components/modals/Overlay');
  const done = jest.fn();
  const cancelled = jest.fn();
  render(
    <Overlay>
      <DataTimePicker isVisible timeZone="UTC" onDatePickerDone={done} onDatePickerCancel={cancelled} />
    </Overlay>,
  );
  await (Platform.OS === 'android' ? answerAndroid() : answerIos());
  await until('the answer', () => done.mock.calls.length > 0);
  expect(done.mock.calls).toEqual([[TIME]]);
  expect(cancelled).not.toHaveBeenCalled();
});
