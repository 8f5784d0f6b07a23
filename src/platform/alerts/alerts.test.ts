import { fireEvent, screen, waitFor } from '@testing-library/react';
import { alerts } from '.';

const buttons = () => screen.getAllByRole('button').map(({ textContent }) => textContent);
const dialog = (name: string) => screen.findByRole('alertdialog', { name });

test('alerts wait for each other, and each button calls back once', async () => {
  const onLeave = jest.fn();
  const first = alerts.show('Leave?', 'Nothing is saved.', [
    { text: 'Cancel', style: 'cancel' },
    { text: 'Save' },
    { text: 'Leave', onPress: onLeave },
  ]);
  const second = alerts.show('Saved');
  const again = alerts.show('Saved'); // as after a double tap

  expect((await dialog('Leave?')).textContent).toContain('Nothing is saved.');
  expect(buttons()).toEqual(['Cancel', 'Save', 'Leave']);
  const leave = screen.getByText('Leave');
  fireEvent.click(leave);
  fireEvent.click(leave);
  expect(await first).toBe('Leave');
  expect(onLeave).toHaveBeenCalledTimes(1);

  await dialog('Saved');
  fireEvent.click(screen.getByText('OK'));
  expect(await Promise.all([second, again])).toEqual(['OK', 'OK']);
  expect(screen.queryByRole('alertdialog')).toBeNull();
});

test('only an alert that may be dismissed closes on Escape or a tap outside', async () => {
  const back = jest.fn();
  window.addEventListener('keydown', back);
  const onDismiss = jest.fn();

  const strict = alerts.show('Strict', '', undefined, { onDismiss });
  const box = await dialog('Strict');
  fireEvent.keyDown(document.body, { key: 'Escape' });
  fireEvent.click(box.parentElement ?? box);
  expect(onDismiss).not.toHaveBeenCalled();
  fireEvent.click(screen.getByText('OK'));
  await strict;

  const loose = alerts.show('Loose', '', undefined, { cancelable: true, onDismiss });
  await dialog('Loose');
  fireEvent.keyDown(document.body, { key: 'Escape' });
  expect(await loose).toBeNull();
  expect(onDismiss).toHaveBeenCalledTimes(1);
  expect(back).not.toHaveBeenCalled();
  await waitFor(() => expect(screen.queryByRole('alertdialog')).toBeNull());
});
