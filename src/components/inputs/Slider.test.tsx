import { fireEvent, render, screen } from '@testing-library/react';
import type { ComponentProps } from 'react';
import { Slider } from './Slider';

test.each<[string, Partial<ComponentProps<typeof Slider>>, string, number[]]>([
  ['goes up', { value: 4 }, 'ArrowRight', [5]],
  ['goes down', { value: 0, min: -1 }, 'ArrowLeft', [-1]],
  ['stays in its range', { value: 10 }, 'ArrowUp', []],
  ['adds fractions exactly', { value: 0.2, step: 0.1 }, 'ArrowRight', [0.3]],
  ['counts its steps from the start', { value: -1, min: -1, step: 2 }, 'ArrowRight', [1]],
  ['reaches an end that lies between two steps', { value: 9, step: 3 }, 'ArrowRight', [10]],
  ['comes back from there', { value: 10, step: 3 }, 'ArrowLeft', [9]],
  ['takes whole steps where none is given', { value: 4, step: null }, 'ArrowDown', [3]],
  ['stands still while disabled', { value: 4, disabled: true }, 'End', []],
])('the slider %s', (_, props, key, expected) => {
  const values: number[] = [];
  render(<Slider label="Wind" min={0} max={10} value={0} {...props} onChange={(value) => values.push(value)} />);
  fireEvent.keyDown(screen.getByRole('slider', { name: 'Wind' }), { key });
  expect(values).toEqual(expected);
});
