import { renderHook } from '@testing-library/react';
import { useBackButton } from './hooks';

test('the screen in front is asked first, with its newest handler, whatever happens beneath it', () => {
  const asked: string[] = [];
  const show = (name: string) =>
    renderHook(
      ({ version }) =>
        useBackButton(() => {
          asked.push(`${name} ${version}`);
          return name === 'front';
        }),
      { initialProps: { version: 1 } },
    );
  const beneath = show('beneath');
  const front = show('front');
  front.rerender({ version: 2 });
  beneath.rerender({ version: 2 });
  window.device.back();
  front.unmount();
  window.device.back();
  expect(asked).toEqual(['front 2', 'beneath 2']);
});
